{
    // Single blades before a low camera. Each has the colour of the ground below it, whose picture from above was taken
    // without shadows, and grows shorter towards the end of the patch.
    "properties": { "_MGrass_Ground": "white", "_MGrass_GroundDetail": [96.6, 62.8, 48.3, 31.4], "_MGrass_CullingCenter": [0, 0, 2, 5] },
    "passes": [{ "cull": "none" }]
}
uniform sampler2D _MGrass_Ground;
uniform vec4 _MGrass_GroundDetail, _MGrass_CullingCenter;
varying vec3 world, inShadowMap;
varying float shade;
#ifdef VERTEX
void main() {
    world = worldPosition();
    float away = distance(world.xz, _MGrass_CullingCenter.xy) - _MGrass_CullingCenter.z;
    float grown = 1.0 - clamp(away / _MGrass_CullingCenter.w, 0.0, 1.0);
    world.y = world.y * grown - 0.01 * (1.0 - grown);
    shade = mix(1.0, mix(0.8, 1.2, uv.y), grown);
    inShadowMap = shadowPlace(vec3(world.x, 0, world.z), vec3(0, 1, 0));
    gl_Position = clip(world);
}
#else
out vec4 result;
void main() {
    vec2 place = (world.xz + _MGrass_GroundDetail.zw) / _MGrass_GroundDetail.xy;
    vec3 sun = lightColour.rgb * towardsLight.y, lit = ambient.rgb + sun;
    vec3 surface = texture(_MGrass_Ground, place).rgb * (ambient.rgb + sun * sunlight(inShadowMap)) / max(lit, vec3(0.01));
    result = vec4(surface * shade, 1);
}
#endif
