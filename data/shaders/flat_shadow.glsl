{
    // A figure's own mesh, pressed flat onto the ground along the light: a shadow without a shadow map.
    "properties": { "_Color": [0.02, 0.05, 0.03, 0.42], "_Height": 0.015, "_ShadowYOffset": 0 },
    "queue": 2502,
    "passes": [{ "blend": "alpha", "cull": "none", "once": true }]
}
uniform vec4 _Color;
#ifdef VERTEX
uniform float _Height, _ShadowYOffset;
void main() {
    vec3 world = worldPosition();
    world -= towardsLight.xyz * ((world.y - _Height - _ShadowYOffset) / max(towardsLight.y, 0.1));
    gl_Position = clip(world);
}
#else
out vec4 result;
void main() { result = _Color; }
#endif
