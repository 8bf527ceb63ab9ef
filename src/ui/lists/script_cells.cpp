// Lists of scripts: each row is a table that works like the script of a window, over the row's own node.
#include "ui/framework/script_windows.h"
#include "ui/lists/container.h"

namespace {

class LuaListView final : public UIListCell {
  public:
    explicit LuaListView(const ScriptTable& table) : view(table) {
        view.manualGC = true;
        setPrefab(table.get<engine::Handle<engine::Node>>("prefab").value_or(engine::Handle<engine::Node>()));
    }

    std::shared_ptr<UIListCell> clone() override {
        const auto table = view.script.table.call<ScriptTable>("__clone");
        if (!table || !*table) throw ScriptError("a row that is shown more than once needs a function __clone");
        auto copy = std::make_shared<LuaListView>(*table);
        copy->setSize(getSize());
        return copy;
    }

  private:
    void onDisplay(engine::Handle<UIContext> context) override {
        running = true;
        view.onCreated(context, nullptr);
    }
    void onHide() override { if (std::exchange(running, false)) view.onRecycle(); }
    void onClear() override {
        onHide();
        view.script.end();
    }

    CSView view;
    bool running = false;                              // it has a node
};

std::shared_ptr<UIListCell> makeCell(const ScriptTable& row) {
    auto cell = std::make_shared<LuaListView>(row);
    cell->setSize(row.get<std::optional<vec2>>("size").value_or(std::nullopt));
    return cell;
}

}  // namespace

void UIListContainer::setLuaDatas(const std::vector<ScriptTable>& rows) {
    auto cells = std::make_shared<UIListCells>();
    for (const ScriptTable& row : rows) cells->push_back(makeCell(row));
    setDatas(std::move(cells));
}

void UIListContainer::setLuaDatasCache(const std::vector<ScriptTable>& rows) {
    const auto& known = inited ? mCells : initCells;
    const auto cells = known ? known : std::make_shared<UIListCells>();
    for (const ScriptTable& row : rows) {
        const int number = row.get<int>("idx").value_or(0);
        if (known && number <= cacheIdx) continue;
        cacheIdx = number;
        cells->push_back(makeCell(row));
    }
    setDatas(cells);
}

void offerListsToScripts() {
    using List = UIListContainer;
    offerComponent<List>({
        method<&List::display>("display"), method<&List::setLuaDatas>("setLuaDatas"), method<&List::setLuaDatasCache>("setLuaDatasCache"),
        method<&List::goToIndex>("goToIndex"), method<&List::moveToSearlization>("moveToSearlization"), method<&List::stopMovement>("stopMovement"),
        method<&List::PlayAnim>("PlayAnim"), method<&List::getCurIndex>("getCurIndex"), method<&List::nearEnd>("nearEnd"),
        method<&List::setMaxIndex>("setMaxIndex"), method<&List::getMaxIndex>("getMaxIndex"), method<&List::setIndexChangeValue>("setIndexChangeValue"),
        method<&List::scrollToIndex>("scrollToIndex"), method<&List::RemoveAllListeners>("RemoveAllListeners"),
        method<&List::setLuaDatas>("setDatas"), method<&List::onDraged>("onDraged"), withoutEffect("Destroy"),
        addsCallback<&List::oncurIndexChange>("onAddlistenr"), addsCallback<&List::onEndChange>("sendEndChangeState")},
        {property<&List::Count>("Count"), callback<&List::oncurIndexChange>("oncurIndexChange"), callback<&List::onEndChange>("onEndChange"),
         callback<&List::onScrollTo>("onScrollTo")},
        {"curIndexChange", "onDargeEndChange"});
}
