#include "match/touches/contacts.h"

#include "config/tables/tackle.h"
#include "match/player/player.h"
#include "match/touches/action_fit.h"
#include "match/touches/touch_areas.h"
#include "modules/rows_by.h"

static std::vector<std::string> partsOf(std::string_view names) {
    std::vector<std::string> parts;
    for (size_t start = 0, end = 0; end != names.npos; start = end + 1) {
        end = names.find(',', start);
        parts.emplace_back(names.substr(start, end - start));
    }
    return parts;
}

void CollisionDataModule::OnGameStart() {
    mConfigMap.clear();
    listCollision.clear();
    for (const CollisionDataConfigItem& row : ConfigReader::ReadCSV<CollisionDataConfigItem>("match/CollisionData")) {
        IntList hashes = animationHashes("Base.Collision.", partsOf(row.AnimationName));
        listCollision.insert(hashes.begin(), hashes.end());
        const int id = getId(row.CollisionRegion, row.ForceSize, row.ForceFrom);
        if (!mConfigMap.insert(id, std::move(hashes)).second)
            throw TableError(formatText("match/CollisionData: the contact {0} stands there twice", id));
    }
}

int CollisionDataModule::getAnimationHash(Player& player) const {
    const CollisionInfo& contact = player.motionEntity.collisionInfo;
    const IntList* const hashes = mConfigMap.find(getId(contact.bodyRegion, contact.forceSize, contact.forceFrom));
    return hashes ? player.getActionFitRes().getFirst_hash(*hashes) : -1;
}

void BlockOutModule::OnGameStart() {
    list.clear();
    for (auto& row : ConfigReader::ReadCSV<blockoutmoveactiondataConfigItem>("match/blockoutmoveactiondata")) {
        const int anim = animationHash("Base.", std::exchange(row.name, {}));
        list.push_back({std::move(row), anim});
    }
}

const BlockData* BlockOutModule::GetBlockOutAnim(int pusher, int direction) const {
    for (const BlockData& block : list)
        if (block.config.pusher == pusher &&
            XIntMath::inAngleRange(direction, block.config.directionmin, block.config.directionmax)) return &block;
    return nullptr;
}

void StepBlockModule::OnGameStart() {
    auto rows = ConfigReader::ReadCSV<StepBlockDataConfigItem>("match/StepBlockData");
    if (rows.empty()) return;                          // a missing table offers nothing, as any other
    ids_success = std::move(rows[0].list_success);
    ids_failure = std::move(rows[0].list_failure);
}

void BodyCapsuleModule::OnGameStart() {
    pCapsules = ConfigReader::ReadCSV<BodyCapsuleConfigItem>("match/BodyCapsule");
    gkCheckArmCapsuleAnimHashs = Area3DDataModule::Instance().GetGKAnimHashs();
}

bool BodyCapsuleModule::isGKCheckArmCapusleAnim(int animHash) const {
    return std::ranges::binary_search(gkCheckArmCapsuleAnimHashs, animHash);
}
