/*
 * Turns a card's ratings into the abilities a footballer has on the pitch, and changes them while
 * the match runs. The constructor of PlayerProperty scales and caps the card, derives speeds and
 * accelerations, and then lets his defensive moves bring their first buffs. A special move works
 * through buff ids: a move that fires hands them to the buff manager, which writes the changed
 * abilities through XPropertyManager::Update, so that the derived quantities follow. A buff notes
 * the difference it really made, and that difference is subtracted when it ends. LogicUpdate
 * counts the time down and has to run once a frame.
 */
#include "match/player/property.h"

#include "config/settings/match.h"
#include "core/keep_room.h"
#include "football/footballer_card.h"
#include "football/sync_setting.h"
#include "match/decisions/attribute_contest.h"
#include "math/random.h"
#include "modules/abilities.h"

/// What no ability exceeds.
static XNumber cap() { return MatchCommonConfig::Singleton().property_param_O; }
// The limit works on both sides, so it has to be zero or more: with a limit of 10, -14 becomes
// -10.
static XNumber within(XNumber value, XNumber limit) { return XIntMath::Clamp(value, -limit, limit); }
static XNumber share(XNumber ability) { return PropertyPercentage1::calValue(ability, 1); }

// ---- abilities ----

void XPropertyExtension_Accelerate::Update(XNumber accelerate) {
    // The plain hundredth of the ability is used here, not share() as in the other extensions. An
    // ability of 50 gives 10.5, 6.5, 13.5 and 18 in the order below.
    const XNumber t = accelerate / 100;
    dribbleAcceleration_normal = XIntMath::Lerp(9, 12, t);
    dribbleAcceleration_speedup = XIntMath::Lerp(6, 7, t);
    dribbleAcceleration_walk = XIntMath::Lerp(12, 15, t);
    dribbleAcceleration_slowdown = XIntMath::Lerp(16, 20, t);
}

void XPropertyExtension_Dribble::Update(XNumber dribble) {
    dribbleP1 = share(dribble);
    // A share of 0.8 leaves 20 percent. From an ability of 110 on there are no mistakes, whatever
    // the share is.
    DribbleMistakeRatio = dribble < 110 ? (1 - dribbleP1) * 100 : XNumber::zero;
}

void XPropertyExtension_Flexible::Update(XNumber flexible) { speed_tolerance_radius_ratio = share(flexible); }

void XPropertyExtension_Speed::Update(XNumber speed) {
    const XNumber t = share(speed);
    dribbleSpeed_speedup = XIntMath::Lerp(6.5_x, 7.8_x, t);
    dribblePlanSpeed = t;
    // The table is asked by percent of the cap, not by the ability itself: if the cap were 120, a
    // speed of 90 would look for row 75.
    if (const auto* const row = SprintSpeeds::Instance().rows.find(int(speed / cap() * 100))) {
        sprintSpeed = row->sprintSpeed;
        springSpeedRatio = row->sprintRatio;
    }
}

// Scales first and caps afterwards, so a ratio above 1 can't lift a rating over the cap. The index
// is the enumerator's number, which ties the arrays to the order of PropertyType.
static std::array<XNumber, XPropertyManager::count> fromCard(const PlayerPropertyConfigData& card, XNumber ratio) {
    std::array<XNumber, XPropertyManager::count> values;
    for (int i = 0; i < XPropertyManager::count; ++i)
        values[i] = std::min(XNumber(card.rating(PropertyType(i))) * ratio, cap());
    return values;
}

// `value` is copied from `valueBase`, which works because `valueBase` is declared first.
XPropertyManager::XPropertyManager(const PlayerPropertyConfigData& card, XNumber ratio)
    : valueBase(fromCard(card, ratio)), value(valueBase) {
    using enum PropertyType;
    // These four have quantities that follow from them, and those have to be right before the
    // first question. An ability that gets an extension belongs in this list and in the switch of
    // Update.
    for (const PropertyType type : {accelerate, dribble, flexible, speed}) Update(type, GetPropertyValue(type));
}

// Buffs change abilities through here; a direct write to `value` would leave the extensions at the
// old ability.
void XPropertyManager::Update(PropertyType type, XNumber now) {
    value[int(type)] = now;
    switch (type) {
        case PropertyType::accelerate: extension_Accelerate.Update(now); break;
        case PropertyType::dribble: extension_Dribble.Update(now); break;
        case PropertyType::flexible: extension_Flexible.Update(now); break;
        case PropertyType::speed: extension_Speed.Update(now); break;
        default: break;
    }
}

// ---- buffs ----

/// What a row's value means for an ability.
static XNumber change(const BufferConfigItem& row, XNumber base, XNumber rowValue) {
    // With addType the value is a percentage of the card's ability, otherwise it is points: base
    // 80 and value 10 give 8 or 10. Since the base has no buffs in it, percentages of several
    // buffs don't compound.
    return within(row.addType ? base * rowValue / 100 : rowValue, row.maxChangeValue);
}

XBufferManager::XBufferManager(XPropertyManager& properties) : properties(properties) { buffers.reserve(16); }

// The pointer leads into the vector, so it holds only until a buff is added or erased.
XBuffer* XBufferManager::find(int id) {
    for (XBuffer& buffer : buffers) if (buffer.id == id) return &buffer;
    return nullptr;
}
bool XBufferManager::CheckBuffer(int id) const { return const_cast<XBufferManager*>(this)->find(id); }

// Starts from the ability as it is now, other buffs included. An ability that already lies above
// the row's maximum is pulled down to it, and the difference is then negative.
XNumber XBufferManager::with(const BufferConfigItem& row, PropertyType type, XNumber rowValue) const {
    const XNumber changed = properties.GetPropertyValue(type) + change(row, properties.valueBase[int(type)], rowValue);
    return within(within(changed, row.maxValue), cap());
}

void XBufferManager::AddBuffer(int id) {
    const BufferConfigItem* const row = BufferModule::Instance().GetBuff(id);
    if (!row) return;
    if (XBuffer* const running = find(id)) {
        // The values aren't applied a second time; a repeated buff gains time at most.
        if (row->timeReset > 0 && running->endsByTime) running->time = row->timeReset;
        return;
    }
    XBuffer& buffer = buffers.emplace_back();
    buffer.id = id;
    buffer.endsByTime = row->endType == 0;
    buffer.time = row->time;
    for (size_t i = 0; i < row->list_property.size(); ++i) {
        const auto type = PropertyType(row->list_property[i]);
        const XNumber now = with(*row, type, row->list_value[i]);
        // What is noted is the difference after clamping, taken before Update overwrites the old
        // ability. With a cap of 100, an ability of 95 and a change of 8, only 5 is noted, and the
        // removal leads back to 95. The sum allows for a row that names an ability twice.
        buffer.addValues[int(type)] += now - properties.GetPropertyValue(type);
        properties.Update(type, now);
    }
}

void XBufferManager::SetBufferValue(BuffId id, XNumber value) {
    std::array<XNumber, XPropertyManager::count> values;
    values.fill(value);
    SetBufferValue(id, values);
}

// The values go by position in the row's list of abilities, not by PropertyType. Surplus values
// are ignored, and an ability without one keeps what it had. Nothing happens unless the buff is
// running.
void XBufferManager::SetBufferValue(BuffId id, std::span<const XNumber> values) {
    const BufferConfigItem* const row = BufferModule::Instance().GetBuff(int(id));
    XBuffer* const buffer = find(int(id));
    if (!row || !buffer) return;
    for (size_t i = 0; i < std::min(row->list_property.size(), values.size()); ++i) {
        const auto type = PropertyType(row->list_property[i]);
        XNumber& added = buffer->addValues[int(type)];
        // The buff's own part is taken out first, so repeated calls replace each other and don't
        // pile up. An ability of 88 with 8 added counts as 80; a new change of 5 makes it 85, and
        // 5 is noted.
        const XNumber without = properties.GetPropertyValue(type) - added;
        // Unlike at first, the common cap does not hold here: a shove may lift an ability above it.
        const XNumber now = within(without + change(*row, properties.valueBase[int(type)], values[i]), row->maxValue);
        added = now - without;
        properties.Update(type, now);
    }
}

// Subtracts the noted differences and restores no earlier value, so buffs may end in another order
// than they came. Going through Update brings the derived quantities back too.
void XBufferManager::takeBack(const XBuffer& buffer) {
    for (int i = 0; i < XPropertyManager::count; ++i)
        if (buffer.addValues[i] != 0) properties.Update(PropertyType(i), properties.value[i] - buffer.addValues[i]);
}

void XBufferManager::RemoveBuffer(int id) {
    XBuffer* const buffer = find(id);
    if (!buffer) return;
    // This has to come before the erase, as `buffer` points into the vector.
    takeBack(*buffer);
    buffers.erase(buffers.begin() + (buffer - buffers.data()));
}

void XBufferManager::RemoveAllBuffer() {
    for (const XBuffer& buffer : buffers) takeBack(buffer);
    buffers.clear();
}

void XBufferManager::LogicUpdate() {
    std::erase_if(buffers, [this](XBuffer& buffer) {
        if (!buffer.endsByTime) return false;
        // The time is tested before it is reduced: a buff of two intervals is counted down by two
        // calls and removed by the third.
        if (buffer.time > 0) {
            buffer.time -= SyncSetting::interval;
            return false;
        }
        takeBack(buffer);
        return true;
    });
}

// Only a question, nothing is applied. If the buff is running already, its change is counted on
// top once more. An unknown id gives the ability as it is.
XNumber XBufferManager::GetBufferProperty(PropertyType type, int id) const {
    const BufferConfigItem* const row = BufferModule::Instance().GetBuff(id);
    if (!row) return properties.GetPropertyValue(type);
    for (size_t i = 0; i < row->list_property.size(); ++i)
        if (row->list_property[i] == int(type)) return with(*row, type, row->list_value[i]);
    return 0;
}

// ---- special moves ----

XSpmoveManager::XSpmoveManager(std::span<const int> spmoveIds, XBufferManager& buffers) : manager_buffer(buffers) {
    own(spmoveIds);
}

void XSpmoveManager::own(std::span<const int> spmoveIds) {
    keepRoom(spmoveIds.size(), fired);
    // Built anew, so earlier moves are gone. The rows stay in the order of the ids, which is also
    // the order of the draws.
    mDict_Logic_SpmoveIds.clear();
    for (const int id : spmoveIds)
        if (const Row* const row = SpmoveModule::Instance().GetConfig(id))
            mDict_Logic_SpmoveIds[SpmoveLogicId(row->logicId)].push_back(row);
}

const XSpmoveManager::Row* XSpmoveManager::GetSpmoveConfigByLogicId(SpmoveLogicId situation) const {
    const auto* const owned = mDict_Logic_SpmoveIds.find(situation);
    if (!owned) return nullptr;
    // The list can't be empty here: own() creates an entry only when it has a row to put in.
    return *std::max_element(owned->begin(), owned->end(), [](const Row* a, const Row* b) { return a->id < b->id; });
}

std::span<const XNumber> XSpmoveManager::GetSpmoveData(SpmoveLogicId situation) const {
    const Row* const best = GetSpmoveConfigByLogicId(situation);
    return best ? std::span<const XNumber>(best->param_Xnumber) : std::span<const XNumber>();
}

bool XSpmoveManager::CheckSpmoveLogic(SpmoveLogicId situation) const {
    const Row* const best = GetSpmoveConfigByLogicId(situation);
    return best && XRandom::Success(best->odds);
}

// For these moves `param` is a list of buff ids.
void XSpmoveManager::bringBuffs(const Row& row) { for (const int id : row.param) manager_buffer.AddBuffer(id); }

std::span<const XSpmoveManager::Row* const> XSpmoveManager::ExecuteSpmoveBuff(SpmoveLogicId situation) {
    fired.clear();
    // All draws come first: a buff never changes the chance of the next move.
    if (const auto* const owned = mDict_Logic_SpmoveIds.find(situation))
        for (const Row* const row : *owned) if (XRandom::Success(row->odds)) fired.push_back(row);
    for (const Row* const row : fired) bringBuffs(*row);
    return fired;
}

// The highest id that is both owned and offered gets the single draw. Owning 3, 5 and 7 with 3 and
// 5 on offer, he tries 5; if that misses, 3 isn't tried.
const XSpmoveManager::Row* XSpmoveManager::ExecuteSpmoveBuff(std::span<const int> offered) {
    const auto* const owned = mDict_Logic_SpmoveIds.find(SpmoveLogicId::FancySpmove);
    const Row* best = nullptr;
    if (owned)
        for (const Row* const row : *owned)
            if ((!best || row->id > best->id) && std::count(offered.begin(), offered.end(), row->id)) best = row;
    if (!best || !XRandom::Success(best->odds)) return nullptr;
    bringBuffs(*best);
    return best;
}

// ---- all of it ----

void AIGetBallProperty::SetValue(int level) {
    // Each figure runs in a straight line from level 0 to level 100 and falls as the level rises:
    // at 50, `c` is 30 and `v_enemy` is 6. The level isn't clamped here.
    const XNumber t = XNumber(level) / 100, u = 1 - t;
    c = t * 15 + u * 45;
    d_normal = t * 4 + u * 5;
    d_speedup = t * 7 + u * 9;
    s_normal = t * 2 + u * 3;
    s_speedup = t * 5 + u * 7;
    r = t * 0.4_x + u * 0.5_x;
    v_enemy = t * 5.5_x + u * 6.5_x;
}

// The managers hold references to one another, so their order of declaration matters: abilities,
// buffs, moves. A copy of the whole would still work on the abilities of the original.
PlayerProperty::PlayerProperty(const PlayerPropertyConfigData& card, XNumber ratio, std::vector<int>& started)
    : manager_property(card, ratio), manager_spmove(card.spmove_list, manager_buffer) {
    for (const auto* const move : manager_spmove.ExecuteSpmoveBuff(SpmoveLogicId::GoldDefense))
        started.push_back(move->id);
}

XNumber PlayerProperty::GetPropertyValue(PropertyType type, SpmoveLogicId situation) const {
    const auto* const best = manager_spmove.GetSpmoveConfigByLogicId(situation);
    // Only the first buff of the move counts, and there is no draw. If that buff doesn't touch the
    // ability, the answer is 0.
    if (!best || best->param.empty()) return GetPropertyValue(type);
    return manager_buffer.GetBufferProperty(type, best->param[0]);
}

XNumber PlayerProperty::getValueByProperty(PropertyType type, XNumber propertyFrom, XNumber propertyTo,
                                           XNumber resultFrom, XNumber resultTo, XNumber resultMin,
                                           XNumber resultMax) const {
    const XNumber from = share(propertyFrom), to = share(propertyTo), rise = resultTo - resultFrom;
    // Two different abilities can have the same share, which would divide by zero below. This way
    // out skips the clamp.
    if (propertyFrom >= propertyTo || from == to) return resultFrom;
    // The line is extended to the shares 0 and 1. If the abilities have shares of 0.6 and 0.8 and
    // the results are 1 and 2, the ends are -2 and 3, and a share of 0.7 gives 1.5.
    const XNumber at0 = resultFrom - rise * from / (to - from), at1 = resultTo + rise * (1 - to) / (to - from);
    return XIntMath::Clamp(XIntMath::Lerp(at0, at1, share(GetPropertyValue(type))), resultMin, resultMax);
}

// Without CreateXPorperty beforehand, the value lands in his own abilities.
void PlayerProperty::SetPropertyValue(PropertyType type, XNumber value) {
    (practiceValues ? *practiceValues : manager_property.value)[int(type)] = value;
}
void PlayerProperty::SetSameData(int value) {
    for (int i = 0; i < XPropertyManager::count; ++i) SetPropertyValue(PropertyType(i), value);
}
void PlayerProperty::CreateXPorperty(const PlayerPropertyConfigData& card, XNumber ratio) {
    practiceValues = fromCard(card, ratio);
}

// A straight line between the two forces: 10 and 20 with a share of 0.5 give 15. Only a `highbody`
// of 2 asks for strength, other values ask for balance.
XNumber PlayerProperty::GetBodyCapsuleByProperty(XNumber force_min, XNumber force_max, int highbody) const {
    const XNumber ability = GetPropertyValue(highbody == 2 ? PropertyType::strong : PropertyType::balance);
    return force_min + (force_max - force_min) * share(ability);
}

PredictStealType PlayerProperty::GetPredictStealType(bool isGK) const {
    const XNumber quick = GetPropertyValue(isGK ? PropertyType::gk_reaction : PropertyType::reaction);
    const XNumber good = GetPropertyValue(isGK ? PropertyType::gk_saveball : PropertyType::porgress);
    // The second ability weighs more than twice as much as the first. The factor 100 turns the
    // share into percent for the draw.
    const bool success = XRandom::Success(PropertyPercentage1::calValue(quick, 0.3_x, good, 0.7_x) * 100);
    if (isGK) return success ? PredictStealType::TypeThree : PredictStealType::TyoeFour;
    return success ? PredictStealType::TypeOne : PredictStealType::TypeTwo;
}

void PlayerProperty::AutoDifficultyBuff(int scoreDiffDiff, int newBuffId) {
    constexpr int normal = int(BuffId::AutoDifficulty);
    // A difference of 0 counts like a negative one. From level 4 with a step of 2, a difference of
    // 1 gives 6, clamped to 5, while 0 gives 2.
    const int step = (scoreDiffDiff >= 1 ? 1 : -1) * (newBuffId - normal);
    const int level = XIntMath::Clamp(autoDifficulty_originId - normal + step, -5, 5);
    // The old buff has to go while its id is still known. The ids from five below to five above
    // the normal one must be consecutive, as the level is simply added.
    manager_buffer.RemoveBuffer(autoDifficulty_originId);
    autoDifficulty_originId = normal + level;
    manager_buffer.AddBuffer(autoDifficulty_originId);
}
