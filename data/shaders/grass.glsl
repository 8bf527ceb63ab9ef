{
    // The ground of the stadium: mown stripes on the pitch and a little beyond, a plain surround after that.
    "properties": {
        "_Light": [0.36, 0.60, 0.24, 1], "_Dark": [0.29, 0.52, 0.20, 1], "_Surround": [0.36, 0.37, 0.40, 1],
        "_Grain": "none",
        "_Lawn": [52.2, 35.2, 5.5, 0]                            // half its length and width, width of a stripe
    },
    "keywords": ["_Grain"]
}
uniform vec4 _Light, _Dark, _Surround, _Lawn;
uniform sampler2D _Grain;
varying vec2 ground;
varying vec3 inShadowMap;
#ifdef VERTEX
void main() {
    vec3 world = worldPosition();
    ground = world.xz;
    inShadowMap = shadowPlace(world, vec3(0, 1, 0));
    gl_Position = clip(world);
}
#else
out vec4 result;
void main() {
    float stripe = ground.x / _Lawn.z, pixel = fwidth(stripe) + 1e-4;
    float other = abs(fract(stripe * 0.5) - 0.5) * 2.0 - 0.5;    // positive in every other one
    vec3 surface = mix(_Dark.rgb, _Light.rgb, clamp(other / pixel + 0.5, 0.0, 1.0));
#ifdef HAS_Grain
    surface *= 0.55 + 0.9 * texture(_Grain, ground * 0.6).r;
#endif
    vec2 beyond = abs(ground) - _Lawn.xy;
    surface = mix(surface, _Surround.rgb, clamp(max(beyond.x, beyond.y) * 8.0, 0.0, 1.0));
    result = vec4(surface * (ambient.rgb + lightColour.rgb * towardsLight.y * sunlight(inShadowMap)), 1);
}
#endif
