#include "ui/widgets/script_widgets.h"

#include "ui/widgets/drag_item.h"
#include "ui/widgets/gates.h"
#include "ui/widgets/hold_buttons.h"
#include "ui/widgets/movers.h"
#include "ui/widgets/text_checks.h"

/// Fields whose C++ name is that in scripts.
#define CALLBACK(T, name) callback<&T::name>(#name),

static void offerButtons() {
    offerComponent<PressButton>(
        {addsCallback<&PressButton::pressFunc>("addListener"), dropsCallback<&PressButton::pressFunc>("removeListener"),
         method<&PressButton::RemoveAllListeners>("RemoveAllListeners")},
        {callback<&PressButton::pressFunc>("pressFunc")}, {"PressFunc"});
    using Either = UIClickOrPressButton;
    offerComponent<Either>(
        {addsCallback<&Either::pressFunc>("addListener"), dropsCallback<&Either::pressFunc>("removeListener"),
         method<&Either::RemoveAllListeners>("removeAllListeners"),
         method<&Either::RemoveAllListeners>("RemoveAllListeners")},
        {callback<&Either::pressFunc>("pressFunc")}, {"PressFunc"});
    offerComponent<FunctionButton>({method<&FunctionButton::setFunctionId>("setFunctionId")});
}

static void offerMovers() {
    offerComponent<UIDragItem>({method<&UIDragItem::RemoveAllListeners>("RemoveAllListeners")},
                               {EACH(CALLBACK, UIDragItem, onClick, onBeginDrag, onEndDrag, onDrag, onGetParam,
                                     onClickLua, onBeginDragLua, onEndDragLua, onDragLua)});
    offerComponent<UIDragDrop>({method<&UIDragDrop::RemoveAllListeners>("RemoveAllListeners")},
                               {EACH(CALLBACK, UIDragDrop, onDragEnter, onDragExit, onDragDrop, onDragEnterLua,
                                     onDragExitLua, onDragDropLua)});
    offerComponent<UIDragButton2>({method<&UIDragButton2::RemoveAllListeners>("RemoveAllListeners")},
                                  {callback<&UIDragButton2::onClick>("onClick")});
    offerComponent<UIDragMover2>(
        {addsCallback<&UIDragMover2::dragFunc>("addListener"), dropsCallback<&UIDragMover2::dragFunc>("removeListener"),
         method<&UIDragMover2::RemoveAllListeners>("RemoveAllListeners")},
        {}, {"DragFunc", "DragFinishFunc"});
    offerComponent<UITouch>(
        {addsCallback<&UITouch::OnTouch>("addListener"), setsCallback<&UITouch::OnTouch>("setListener"),
         dropsCallback<&UITouch::OnTouch>("removeListener"), method<&UITouch::RemoveAllListeners>("removeAllListeners"),
         method<&UITouch::RemoveAllListeners>("RemoveAllListeners")});
}

void offerWidgetsToScripts() {
    offerButtons();
    offerMovers();
    offerComponent<InputFieldExtend>({setsCallback<&InputFieldExtend::foucesChanged>("AddListener"),
                                      method<&InputFieldExtend::RemoveAllListeners>("RemoveAllListeners")},
                                     {callback<&InputFieldExtend::foucesChanged>("foucesChanged")},
                                     {"OnFoucesChanged"});
    offerComponent<LocalizedText>({method<&LocalizedText::setTexts>("setTextValue")});
}
