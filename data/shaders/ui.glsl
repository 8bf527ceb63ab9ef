{
    // Windows and labels: drawn in the order in which they stand, over everything before them.
    "properties": { "_MainTex": "white", "_Color": [1, 1, 1, 1], "_ClipRect": [-1e6, -1e6, 1e6, 1e6], "_Cut": 0.002 },
    "queue": 3000,
    "passes": [{ "blend": "alpha", "depthTest": false, "cull": "none" }]
}
uniform sampler2D _MainTex;
uniform vec4 _MainTex_ST, _Color, _ClipRect;                     // of the clip rectangle: left, bottom, right, top
uniform float _Cut;                                              // what is less opaque is nothing, for masks too
varying vec4 tint;
varying vec2 at, place2d;
#ifdef VERTEX
void main() {
    vec3 world = worldPosition();
    tint = colour * _Color;
    at = uv * _MainTex_ST.xy + _MainTex_ST.zw;
    place2d = world.xy;
    gl_Position = clip(world);
}
#else
out vec4 result;
void main() {
    // The edges of panels are squeezed along, not across: the sharper of both ways counts.
    vec2 size = vec2(textureSize(_MainTex, 0)), x = dFdx(at) * size, y = dFdy(at) * size;
    result = textureLod(_MainTex, at, 0.5 * log2(max(min(dot(x, x), dot(y, y)), 1e-9))) * tint;
    vec2 inside = step(_ClipRect.xy, place2d) * step(place2d, _ClipRect.zw);
    if (result.a * inside.x * inside.y < _Cut) discard;
}
#endif
