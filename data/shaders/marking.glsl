{
    // Painted lines on the ground. Their strips are wider than the paint: u tells how many metres a place is from the
    // line's middle, and each pixel takes as much white as the line covers of it. So they stay sharp from everywhere.
    "properties": { "_Color": [0.93, 0.95, 0.92, 1], "_Width": 0.12 },
    "queue": 2501,
    "passes": [{ "blend": "alpha" }]
}
uniform vec4 _Color;
uniform float _Width;
varying float away;
varying vec3 inShadowMap;
#ifdef VERTEX
void main() {
    vec3 world = worldPosition();
    away = uv.x;
    inShadowMap = shadowPlace(world, vec3(0, 1, 0));
    gl_Position = clip(world);
}
#else
out vec4 result;
void main() {
    vec2 edges = clamp((away + vec2(0.5, -0.5) * _Width) / (fwidth(away) + 1e-4) + 0.5, 0.0, 1.0);
    vec3 light = ambient.rgb + lightColour.rgb * towardsLight.y * sunlight(inShadowMap);
    result = vec4(_Color.rgb * light, _Color.a * (edges.x - edges.y));
}
#endif
