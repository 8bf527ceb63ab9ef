#include "tools/reset_code/reset_code.h"

#include <cxxabi.h>

#include "match/checks/difference.h"
#include "serialization/files.h"
#include "serialization/json.h"
#include "serialization/registry.h"
#include "serialization/values.h"

using TFieldType = XReseter::TFieldType;

XReseter::Marks XReseter::marks = {
    {"MatchAuthority.requestAuthorityControllList", XResetType::Clear},
    {"MatchAuthority.requestGetAuthorityImmediatelyList", XResetType::Clear},
    {"MatchAuthority.lastPassPlayer", XResetType::Null},
    {"MatchAuthorityKept.authortyControllerPreviousNotNull", XResetType::Null},
    {"MatchOffside.mOffsideDatas", XResetType::Clear},
    {"TeamIdentityKept.goalInfoList", XResetType::Clear},
    // What both sides have alike in the sample would be side A's for both.
    {"TeamIdentityKept.score", XResetType::Function},
    {"TeamControlKept.pControllPlayerId", XResetType::Function},
    {"TeamSetPieceKept.runtimeCornerKickOffAttackPositions", XResetType::Function},
    {"TeamSetPieceKept.runtimePenaltyKickAttackPosition", XResetType::Function},
    {"TeamSetPieceKept.runtimeFreeKickAttackPosition", XResetType::Function},
    {"TeamSetPieceKept.runtimeFreeKickDefencePosition", XResetType::Function},
    {"TeamScoring.prepareGoalMan", XResetType::Null},
    {"TeamScoring.assistGoalMan", XResetType::Null},
    {"PlayerIdentityKept.ID", XResetType::NoReset},
    {"PlayerIdentityKept.Index", XResetType::NoReset},
    {"PlayerIdentityKept.subsIdx", XResetType::NoReset},
    {"PlayerPlaceKept.Scale", XResetType::NoReset},
    {"TeamIdentityKept.formationID", XResetType::NoReset},
    {"BallHistory.teamAlastKicker", XResetType::Null},
    {"BallHistory.teamBlastKicker", XResetType::Null},
    {"BallPathsKept.cachedBallPositionsBySpeed", XResetType::Clear},
};

// A part stands between two equal marks, a condition between #IF_...# and #END_...#.
static constexpr const char* xreseter = R"(// Made from a sample. Puts a #CLASS_NAME# back into the state that the sample had.
#include <reseters.h>                                 // written by hand: includes what is needed to know the classes

void reset(#CLASS_FULL_NAME#& target) {
#PROCESS##IF_BASETYPE#    { void reset(#VAR_TYPE_FULL#&); reset(static_cast<#VAR_TYPE_FULL#&>(target)); }#END_BASETYPE#
#IF_FUNCTION#    reset_#VAR_NAME#(target);#END_FUNCTION#
#IF_VALUE#    target.#VAR_NAME# = #VAR_VALUE#;#END_VALUE#
#IF_NULL#    target.#VAR_NAME# = {};#END_NULL#
#IF_PROPERTY#    target.#VAR_NAME#.setValue(std::remove_cvref_t<decltype(target.#VAR_NAME#.Value())>(#VAR_VALUE#));#END_PROPERTY#
#IF_CLEAR#    target.#VAR_NAME#.clear();#END_CLEAR#
#IF_CHILD#    { void reset(#VAR_TYPE_FULL#&); reset(#VAR_VALUE#target.#VAR_NAME#); }#END_CHILD#
#IF_CHILDREN_ARRAY#    { void reset(#VAR_TYPE_FULL#&); for (auto& one : target.#VAR_NAME#) reset(#VAR_VALUE#one); }#END_CHILDREN_ARRAY#
#IF_CHILDREN_LIST#    { void reset(#VAR_TYPE_FULL#&); for (auto& one : target.#VAR_NAME#) reset(#VAR_VALUE#one); }#END_CHILDREN_LIST#
#PROCESS#
}
)";

namespace {

bool isProperty(const FieldType& type) { return type.shape == Shape::optional && !type.holder->make; }

/// With the classes around it, and what a template was made for.
std::string fullName(const Record& record) {
    const std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(record.cls->name(), nullptr, nullptr, nullptr), std::free);
    return name ? name.get() : record.name;
}

/// What is recorded without a mark.
bool isRecorded(const FieldType& type) {
    for (const FieldType* one : {&typeOf<int32_t>, &typeOf<float>, &typeOf<int64_t>, &typeOf<uint32_t>, &typeOf<uint8_t>,
                                 &typeOf<XNumber>, &typeOf<XVector3>, &typeOf<XQuaternion>, &typeOf<XVector2>})
        if (one == &type) return true;
    return false;
}

/// A value as it stands in code; empty for what only exists in the sample's own match.
std::string parse_fieldValue(const FieldType& type, const void* value) {
    if (type.shape == Shape::custom) return "";
    if (&type == &typeOf<XNumber>) return formatText("XNumber::create_row({0})", wholeNumber(type, value));
    if (type.shape != Shape::raws) return toJson(type, value);
    std::string parts;
    for (int i = 0; i < type.parts; ++i, value = static_cast<const char*>(value) + type.width)
        parts += formatText(i ? ", XNumber::create_row({0})" : "XNumber::create_row({0})", wholeNumber(type, value));
    return std::string(type.name) + "{" + parts + "}";
}

TFieldType parse(XResetType mark) {
    switch (mark) {
        case XResetType::DoReset: return TFieldType::DoReset;
        case XResetType::Null: return TFieldType::Null;
        case XResetType::Clear: return TFieldType::Clear;
        case XResetType::Children_Array: return TFieldType::Children_Array;
        case XResetType::Children_List: return TFieldType::Children_List;
        case XResetType::Function: return TFieldType::Function;
        case XResetType::NoReset: break;
    }
    return TFieldType::Value;
}

/// The object behind a field or item, and its record: itself, or what it points to.
struct Child { const Record* record = nullptr; const void* object = nullptr; const char* reach = ""; };
Child childOf(const FieldType& type, const void* at) {
    if (type.shape == Shape::record) return {&type.record(), at};
    if ((type.shape != Shape::pointer && type.shape != Shape::optional) || type.item->shape != Shape::record) return {};
    const void* const held = type.holder->get(const_cast<void*>(at));
    const Registered* const actual = held && type.item->record().actualType ? findRegistered(type.item->record().actualType(held)) : nullptr;
    return {actual ? &actual->type->record() : &type.item->record(), held, "*"};
}

}  // namespace

void XReseter::toDoIt(const GameMatch& target) {
    retMap.clear();
    everyGroup(target, [](const std::string&, const Record& record, const void* address) { parse_class(address, record); });
    output();
}

void XReseter::parse_class(const void* target, const Record& type) {
    if (!retMap.insert(&type, {type.name, fullName(type), {}}).second) return;     // once each, which also ends circles
    std::vector<TFieldInfo> fields;
    if (type.base) {
        fields.push_back({"", type.base()->name, fullName(*type.base()), "", TFieldType::BaseType});
        parse_class(target, *type.base());
    }
    for (const Field& field : type.fields)
        if (auto info = parse_field(type, field, target)) fields.push_back(std::move(*info));
    retMap.at(&type).fields = std::move(fields);
}

std::optional<XReseter::TFieldInfo> XReseter::parse_field(const Record& owner, const Field& field, const void* target) {
    const FieldType& type = *field.type;
    TFieldInfo info{field.name, type.name, type.name, "", TFieldType::Null};
    if (!target) return info;
    const void* const value = field.of(target);
    const std::string place = formatText("{0}.{1}", owner.name, field.name);
    const XResetType* const mark = marks.find(place);
    if (!mark) {
        if (!isProperty(type) && !isRecorded(type)) return {};
        info.reset_type = isProperty(type) ? TFieldType::Property : TFieldType::Value;
        info.field_value = isProperty(type) ? parse_fieldValue(*type.item, type.holder->get(const_cast<void*>(value)))
                                            : parse_fieldValue(type, value);
        return info;
    }
    if (*mark == XResetType::NoReset) return {};
    info.reset_type = ::parse(*mark);
    Child child;
    switch (*mark) {
        case XResetType::Clear:
            if (type.shape != Shape::list) throw std::logic_error(place + " is marked to be cleared, but no list");
            info.field_type = info.field_fullType = "IList";
            return info;
        case XResetType::Children_Array: case XResetType::Children_List:
            if (type.shape != Shape::list || type.list->size(value) == 0) throw std::logic_error(place + " has no item to learn from");
            child = childOf(*type.item, type.list->at(const_cast<void*>(value), 0));
            break;
        case XResetType::DoReset: child = childOf(type, value); break;
        default: return info;
    }
    if (!child.record) throw std::logic_error(place + " holds no records");
    info.field_type = child.record->name;
    info.field_fullType = fullName(*child.record);
    info.field_value = child.reach;
    parse_class(child.object, *child.record);
    return info;
}

/// Which fields a part of a template is for.
struct Condition { const char* name; unsigned kinds; };
template <class... Kinds> static constexpr unsigned of(Kinds... kinds) { return ((1u << int(kinds)) | ...); }

/// Everything is public here; templates may ask all the same.
static std::span<const std::pair<const char*, std::vector<Condition>>> loops() {
    using enum TFieldType;
    constexpr unsigned all = ~0u, children = of(Children_Array, Children_List), recorded = children | of(Value, DoReset);
    static const std::vector<Condition> parts{{"NOTHING", recorded}, {"VALUE", of(Value)}, {"CHILD", of(DoReset)}, {"CHILDREN", children}};
    static const std::pair<const char*, std::vector<Condition>> known[] = {
        {"#PROCESS#", {{"PRIVATE", 0}, {"PUBLIC", all & ~of(Function, BaseType)}, {"FUNCTION", of(Function)}, {"BASETYPE", of(BaseType)},
                       {"VALUE", of(Value)}, {"NULL", of(Null)}, {"PROPERTY", of(Property)}, {"CLEAR", of(Clear)}, {"CHILD", of(DoReset)},
                       {"CHILDREN_ARRAY", of(Children_Array)}, {"CHILDREN_LIST", of(Children_List)}}},
        {"#LOOP_FIELDS#", parts},
        {"#LOOP_CONSTRUCTOR#", {{"PRIVATE", 0}, {"PUBLIC", all}, {"NOTHING", recorded}, {"VALUE", of(Value)}, {"CHILD", of(DoReset)},
                                {"CHILDREN_ARRAY", of(Children_Array)}, {"CHILDREN_LIST", of(Children_List)}}},
        {"#LOOP_FUNC#", parts}};
    return known;
}

std::string XReseter::parse(const TClassInfo& info, XTemplate text) {
    text.setValue("#CLASS_NAME#", info.type_name);
    text.setValue("#CLASS_FULL_NAME#", info.type_fullName);
    const auto setValues = [&](const TFieldInfo& field) {
        text.setValue("#VAR_NAME#", field.field_name);
        text.setValue("#VAR_VALUE#", field.field_value);
        text.setValue("#VAR_TYPE#", field.field_type);
        text.setValue("#VAR_TYPE_FULL#", field.field_fullType);
    };
    for (const auto& [key, conditions] : loops()) {
        if (!text.beginLoop(key)) continue;
        for (const TFieldInfo& field : info.fields) {
            for (const Condition& condition : conditions) text.setCondition(condition.name, condition.kinds >> int(field.reset_type) & 1);
            setValues(field);
            text.nextLoop();
        }
        text.endLoop();
    }
    return text.getContent();
}

void XReseter::output() {
    const XTemplate text(xreseter);
    for (const auto& [type, info] : retMap) {
        const std::string path = formatText("Assets/Code/Game/Match/Reseters/{0}Reseter.cpp", info.type_name);
        if (!XFile::WriteAllText(path, parse(info, text))) throw std::runtime_error(path + " cannot be written");
    }
}
