#include "match/pitch/formation_layout.h"

#include "core/log.h"

namespace GroundDataConfig {

using LineType = FormationSnapShoot::LineType;

/// Eleven points across the pitch, 5 m apart, from which people start to draw.
static std::vector<XVector2> pointsInLine(XNumber x) {
    std::vector<XVector2> points;
    for (int point = 0; point < eleven; ++point) points.emplace_back(x, 25 - 5 * point);
    return points;
}

// ---- Snapshots ----

static XNumber FormationSnapShoot::* memberOf(LineType type) {
    switch (type) {
        case LineType::Front: return &FormationSnapShoot::front;
        case LineType::Middle: return &FormationSnapShoot::middle;
        case LineType::MiddleBack: return &FormationSnapShoot::middleBack;
        case LineType::Back: break;
    }
    return &FormationSnapShoot::back;
}

XNumber FormationSnapShoot::line(LineType type) const { return this->*memberOf(type); }

// ---- Grids ----

RuntimeSnapShootBlender::Cell RuntimeSnapShootBlender::cellAt(XNumber fromLeft, XNumber fromTop, XNumber width,
                                                              XNumber height) const {
    const XNumber stepX = width / (widthNum - 1), stepZ = height / (heightNum - 1);
    const XNumber x = XIntMath::Clamp(fromLeft, 0, width), z = XIntMath::Clamp(fromTop, 0, height);
    const int col = XIntMath::Clamp((x / stepX).floor(), 0, widthNum - 2);
    const int row = XIntMath::Clamp((z / stepZ).floor(), 0, heightNum - 2);
    const auto shares = [](int first, XNumber step, XNumber at) {
        const auto share = [&](int node) { return (step - XIntMath::Abs(node * step - at)) / step; };
        return std::array{share(first), share(first + 1)};
    };
    const auto alongX = shares(col, stepX, x), alongZ = shares(row, stepZ, z);
    Cell cell;
    for (int corner = 0; corner < 4; ++corner) {
        cell.corners[corner] = &Get(row + corner / 2, col + corner % 2);
        cell.weights[corner] = alongX[corner % 2] * alongZ[corner / 2];
    }
    return cell;
}

static XNumber blend(const auto& cell, LineType type) {
    XNumber sum = 0;
    for (int corner = 0; corner < 4; ++corner) sum += cell.corners[corner]->line(type) * cell.weights[corner];
    return sum;
}

void RuntimeSnapShootBlender::RuntimeInit(XNumber width, XNumber height, const TeamPosition& teamSide,
                                          std::vector<int> centralBacks) {
    groundWidth = width;
    groundHeight = height;
    side = &teamSide;
    listMB = std::move(centralBacks);
    snapRuntime = {};
    snapRuntime.positionList.resize(eleven);
    // Later nobody looks again whether the grid is whole.
    const auto isWhole = [](const FormationSnapShoot& snap) { return snap.positionList.size() >= eleven; };
    if (widthNum < 2 || heightNum < 2 || CheckNeedUpdateSize() || !std::ranges::all_of(dataList, isWhole)) {
        XLogger::LogErrorFormat("a formation's grid of {0} x {1} is not whole: the team stands in a line", widthNum,
                                heightNum);
        widthNum = heightNum = 2;
        dataList.assign(4, {0, 0, 0, 0, pointsInLine(-20)});
    }
    cellOfBall(0, 0);
}

RuntimeSnapShootBlender::Cell RuntimeSnapShootBlender::cellOfBall(XNumber x, XNumber z) {
    leftSide = drawnFor(dataList.front().positionList.front().x) == *side ? 1 : -1;
    return cellAt(x * leftSide + groundWidth / 2, groundHeight / 2 - z * leftSide, groundWidth, groundHeight);
}

void RuntimeSnapShootBlender::blendLines(const Cell& cell) {
    for (const LineType type : {LineType::Front, LineType::Middle, LineType::MiddleBack, LineType::Back})
        snapRuntime.*memberOf(type) = blend(cell, type) * leftSide;
}

void RuntimeSnapShootBlender::blendPoint(const Cell& cell, int point) {
    int x = 0, z = 0;                                  // summed before they are rounded, unlike the lines
    for (int corner = 0; corner < 4; ++corner) {
        const XVector2 at = cell.corners[corner]->positionList[point];
        x += at.x.raw * cell.weights[corner].raw;
        z += at.y.raw * cell.weights[corner].raw;
    }
    snapRuntime.positionList[point] = XVector2(XNumber::create_row(x >> 10), XNumber::create_row(z >> 10)) * leftSide;
}

void RuntimeSnapShootBlender::LogicUpdate2(XNumber x1, XNumber z1, XNumber x2, XNumber z2) {
    const Cell second = cellOfBall(x2, z2), first = x1 == x2 && z1 == z2 ? second : cellOfBall(x1, z1);
    blendLines(second);
    for (int point = 0; point < eleven; ++point) blendPoint(first, point);
}

void RuntimeSnapShootBlender::LogicUpdate3(XNumber x1, XNumber z1, XNumber x2, XNumber z2) {
    LogicUpdate2(x1, z1, x2, z2);
    const Cell cell = cellOfBall(x2, z2);
    for (const int point : listMB) blendPoint(cell, point);
}

void RuntimeSnapShootBlender::LogicUpdateGK(XNumber x, XNumber z) { blendPoint(cellOfBall(x, z), 0); }

XVector2 RuntimeSnapShootBlender::fixPosition(XVector2 basePos, XVector2 srcPos) const {
    const XVector2 way = srcPos - basePos;
    if (way.magnitude() >= 11) return srcPos;
    const XVector2 pulled = basePos + way.normalized() * 11;
    return {XIntMath::Clamp(pulled.x, -groundWidth / 2, groundWidth / 2),
            XIntMath::Clamp(pulled.y, -groundHeight / 2, groundHeight / 2)};
}

void RuntimeSnapShootBlender::UpdateAllPlayerPosition(std::vector<XVector2>& list, XVector3 pos, XNumber width,
                                                      XNumber height) {
    const Cell cell = cellAt(pos.x + width / 2, height / 2 - pos.z, width, height);
    frontRuntime = blend(cell, LineType::Front);
    middleRuntime = blend(cell, LineType::Middle);
    middleBackRuntime = blend(cell, LineType::MiddleBack);
    backRuntime = blend(cell, LineType::Back);
    for (size_t point = 0; point < list.size(); ++point) {
        list[point] = {};
        for (int corner = 0; corner < 4; ++corner) {
            const XVector2 at = cell.corners[corner]->positionList[point];
            list[point] += {at.x * cell.weights[corner], at.y * cell.weights[corner]};
        }
    }
}

XVector2 RuntimeSnapShootBlender::GetSnapPoint(int index, XNumber width, XNumber height) const {
    return {width / (widthNum - 1) * (index % widthNum) - width / 2,
            -(height / (heightNum - 1)) * (index / widthNum) + height / 2};
}

void RuntimeSnapShootBlender::UpdateSize() {
    if (CheckNeedUpdateSize()) dataList.assign(size_t(widthNum * heightNum), {0, 0, 0, 0, pointsInLine(-20)});
}

RuntimeSnapShootBlender RuntimeSnapShootBlender::Clone() const {
    RuntimeSnapShootBlender copy;
    copy.widthNum = widthNum;
    copy.heightNum = heightNum;
    copy.dataList = dataList;
    return copy;
}

// ---- Throw-ins ----

std::array<XVector2, eleven> ThrowInShootData::lineForEditing() {
    std::array<XVector2, eleven> points;
    std::ranges::copy(pointsInLine(-20), points.begin());
    return points;
}

ThrowInSnapSet::Between ThrowInSnapSet::columnsAt(XNumber x, XNumber width) const {
    const int last = widthNum - 1;
    const XNumber step = width / last, along = XIntMath::Clamp(x + width / 2, 0, width);
    const int column = XIntMath::Clamp((along / step).floor(), 0, last);
    return {&dataList[column], &dataList[std::min(column + 1, last)], (along - column * step) / step};
}

void ThrowInSnapSet::RuntimeInit(XNumber width, XNumber, const TeamPosition& teamSide) {
    groundWidth = width;
    side = &teamSide;
    runtimePositions = {};
    if (dataList.size() != size_t(std::max(widthNum, 0))) {
        XLogger::LogErrorFormat("a throw-in layout has {0} columns, not {1}", dataList.size(), widthNum);
        widthNum = static_cast<int>(dataList.size());
    }
    if (widthNum > 0) staticPosition = drawnFor(dataList.front().positions.front().x);
}

void ThrowInSnapSet::UpdateRuntimeSnapData(XNumber x, XNumber z) {
    if (widthNum < 1) return;
    const bool isTurned = *side != staticPosition, isLower = isTurned ? -z <= 0 : z <= 0;
    const auto [first, second, share] = columnsAt(isTurned ? -x : x, groundWidth);
    for (int point = 0; point < eleven; ++point) {
        XVector2 at = first->positions[point] + (second->positions[point] - first->positions[point]) * share;
        if (isTurned) at = -at;
        if (isLower) at.y = -at.y;
        runtimePositions[point] = at;
    }
}

int ThrowInSnapSet::UpdateAllPlayerPosition(std::vector<XVector2>& list, XVector3 pos, XNumber width, XNumber) const {
    if (widthNum < 1) return 0;
    const auto [first, second, share] = columnsAt(pos.x, width);
    for (size_t point = 0; point < std::min<size_t>(list.size(), eleven); ++point) {
        list[point] = first->positions[point] + (second->positions[point] - first->positions[point]) * share;
        if (pos.z <= 0) list[point].y = -list[point].y;
    }
    return first->curPointPositionIndex;
}

void ThrowInSnapSet::UpdateSize() {
    heightNum = 1;
    dataList.assign(size_t(widthNum), {});
}

ThrowInSnapSet ThrowInSnapSet::Clone() const {
    ThrowInSnapSet copy;
    copy.widthNum = widthNum;
    copy.heightNum = heightNum;
    copy.dataList = dataList;
    return copy;
}

// ---- Formations ----

std::array<std::vector<XVector2>*, 8> FormationData::restarts() {
    return {&kickoffAttackPositionList,       &goalKickoffAttackPositionList,    &cornerKickoffAttackPositionList,
            &penaltyKickAttackPositionList,   &kickoffDefensePositionList,       &goalKickoffDefensePositionList,
            &cornerKickoffDefensePositionList, &penaltyKickDefensePositionList};
}

FormationData::FormationData(int id, std::string name) : id(id), name(std::move(name)) {
    int list = 0;
    for (std::vector<XVector2>* points : restarts()) *points = pointsInLine(list++ < 4 ? 10 : -10);
}

FormationData FormationData::Clone() const {
    FormationData copy = *this;
    copy.attackDatumSnapSet = attackDatumSnapSet.Clone();
    copy.defenseDatumSnapSet = defenseDatumSnapSet.Clone();
    copy.throwInAttackSnapSet = throwInAttackSnapSet.Clone();
    copy.throwInDefenseSnapSet = throwInDefenseSnapSet.Clone();
    return copy;
}

bool FormationData::CheckMirrorIndex(int index, int& mIndex) const {
    for (const SymmetryPlayer& pair : symmetryPlayerList) {
        if (pair.leftIndex - 1 == index) return mIndex = pair.rightIndex - 1, true;
        if (pair.rightIndex - 1 == index) return mIndex = pair.leftIndex - 1, true;
    }
    mIndex = -1;
    return false;
}

int FormationData::MirrorIndex(int index) const {
    int partner;
    return CheckMirrorIndex(index, partner) ? partner : index;
}

void FormationData::Mirror(RuntimeSnapShootBlender& set, bool reverse) const {
    for (int row = 0; row < set.heightNum / 2; ++row)
        for (int col = 0; col < set.widthNum; ++col) {
            FormationSnapShoot *from = &set.Get(row, col), *to = &set.Get(set.heightNum - 1 - row, col);
            if (reverse) std::swap(from, to);
            FormationSnapShoot mirrored = *from;
            for (size_t point = 0; point < from->positionList.size(); ++point) {
                const XVector2 partner = from->positionList[MirrorIndex(static_cast<int>(point))];
                mirrored.positionList[point] = {partner.x, -partner.y};
            }
            *to = std::move(mirrored);
        }
}

void FormationData::GenerateAttackDefenceMirrorSnap(bool reverse) {
    Mirror(attackDatumSnapSet, reverse);
    Mirror(defenseDatumSnapSet, reverse);
}

void FormationData::ChangePoint(int p1, int p2) {
    for (std::vector<XVector2>* points : restarts()) std::swap((*points)[p1], (*points)[p2]);
    for (RuntimeSnapShootBlender* grid : {&attackDatumSnapSet, &defenseDatumSnapSet})
        for (FormationSnapShoot& snap : grid->dataList) std::swap(snap.positionList[p1], snap.positionList[p2]);
    for (ThrowInSnapSet* throwIns : {&throwInAttackSnapSet, &throwInDefenseSnapSet})
        for (ThrowInShootData& column : throwIns->dataList) std::swap(column.positions[p1], column.positions[p2]);
}

}  // namespace GroundDataConfig

std::string PlayerFormationPositionPharser::parse2str(FormationPosition pos) {
    return pos >= FormationPosition::LW && pos <= FormationPosition::GK ? std::string(nameOf(pos)) : "None";
}

FormationPosition PlayerFormationPositionPharser::Pharse(std::string_view positionName) {
    const FormationPosition pos = valueOf<FormationPosition>(positionName).value_or(FormationPosition::None);
    return pos == FormationPosition::Max ? FormationPosition::None : pos;
}
