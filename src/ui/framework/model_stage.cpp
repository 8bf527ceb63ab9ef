#include "ui/framework/model_stage.h"

#include "config/settings/constants.h"
#include "config/settings/switches.h"
#include "engine/device.h"
#include "presentation/bloom.h"
#include "resources/manager.h"
#include "resources/settings.h"
#include "scripting/lua_helper.h"
#include "ui/effects/motions.h"

using engine::Handle;
using engine::Node;

static Handle<Node> part(const char* name, Handle<Node> parent, vec3 place = {}) {
    const Handle<Node> made = ResManger::newGameObject(name, "the model stage");
    made->setParent(parent, engine::Keep::local);
    made->setLocalPosition(place);
    made->setLayer("UI", engine::Reach::node);
    return made;
}

void ModelStage::build(Handle<Node> root) {
    if (!FuncSwitchConfig::Singleton().use3DModelCamera) return;
    const Handle<Node> stage = part("[ModelRoot]", root);
    stage->setIndex(0);
    modelLightRoot = part("[Light]", stage);
    modelObjRoot = part("[Model]", stage);
    modelBG = part("[BG]", stage, {0, 1, 27});
    const Handle<engine::ShownSprite> picture = modelBG->add<engine::ShownSprite>();
    picture->order = -21;                              // behind all that is see-through
    picture->materials = {ResManger::loadCustomMaterial("material/uimodelbg")};
    const Handle<Node> hidden = part("[UIHide]", root);
    hidden->setActive(false);
    UIHide::setRoot(hidden);
    camera = part("[3DCamera]", stage, {0, 1, 0})->add<engine::Camera>();
    engine::Lens& lens = camera->lens;
    lens.fov = 15, lens.near = 2, lens.far = 30, lens.order = 4;
    lens.clear = engine::Clear::colour, lens.colour = {0, 0, 0, 1};
    lens.samples = ConstConfig::Singleton().shareAntiAliasing;
    lens.sees = engine::sightOf("UI") | engine::sightOf("UIPlayer");
    camera->setOn(false);
}

/// Once the player's settings are known, bright kits shine there.
void ModelStage::setCamera(bool on) const {
    if (!camera) return;
    if (camera->on() != on) camera->setOn(on);
    if (on && LuaHelper::enable && !camera->node->get<Bloom>() && GameSettingModule::Instance().usePostprocessingInHall())
        camera->node->add<Bloom>();
}

void ModelStage::fit(float aspect) const {
    constexpr float usual = 1334.f / 750;
    if (modelBG) modelBG->setLocalScale({aspect / usual, 1, 1});
}

Handle<Node> ModelStage::AddModelParticles(const std::string& particleRes) const {
    const Handle<Node> effect = particleRes.empty() ? Handle<Node>() : ResManger::loadGameObject(particleRes);
    if (effect && modelObjRoot) effect->setParent(modelObjRoot, engine::Keep::world);
    return effect;
}

Handle<engine::ShownSprite> ModelStage::AddModelBGChildSprite(const engine::SpritePicture& child) const {
    const Handle<engine::Sheet> sheet = engine::sheetOf(*child.node);
    if (!modelBG || !sheet) return {};
    const Handle<engine::Camera> through = sheet->usedCamera();
    const vec3 place = child.node->position(), screen = through ? through->toScreen(place) : place;
    const Handle<Node> copy = part("[BG Child]", modelBG);
    copy->layer = modelBG->layer;
    copy->setPosition(camera->toWorld(screen.xy(), modelBG->position().z - camera->node->position().z));
    const float stretch = modelBG->localScale().x;     // the copy keeps its proportions
    copy->setLocalScale(stretch > 1 ? vec3{1 / stretch, 1, 1} : vec3{1, stretch, 1});
    const Handle<engine::ShownSprite> shown = copy->add<engine::ShownSprite>();
    shown->sprite = child.sprite();
    shown->colour = child.colour();
    shown->order = modelBG->childCount() - 20;
    shown->flipX = child.node->localScale().x == -1, shown->flipY = child.node->localScale().y == -1;
    shown->materials = background()->materials;
    if (child.kind == engine::PictureKind::sliced) shown->slicedSize = child.node->box()->size() * (1 / unitsInMetre());
    else copy->setLocalScale(copy->localScale() * (100 / unitsInMetre()));     // sprites have 100 units in a metre
    return shown;
}

/// How many units of a window lie on a metre of the background.
float ModelStage::unitsInMetre() const {
    const float far = modelBG->position().z - camera->node->position().z;
    return 750 / (2 * far * std::tan(camera->lens.fov * radians / 2));
}

engine::Asset<engine::Target> ModelStage::picture() const {
    if (!camera) return {};
    const auto target = engine::takeTarget(engine::screen().width, engine::screen().height, true, ConstConfig::Singleton().camera3DTextureAntiAliasing);
    camera->renderNow(target);
    return target;
}
