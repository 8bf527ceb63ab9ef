{
    // Windows and labels: drawn in the order in which they stand, over everything before them.
    "properties": {
        "_MainTex": "white", "_Color": [1, 1, 1, 1], "_ClipRect": [-1e6, -1e6, 1e6, 1e6], "_Cut": 0.002,
        "_MulColor": [1, 1, 1, 1], "_AddColor": [0, 0, 0, 1],
        "_MaskRect": [-2000, -2000, 2000, 2000], "_FadeRadius": [0, 0, 0, 0],
        "_Row": 1, "_Column": 1
    },
    // A tint; soft edges; a sheet whose every second row holds how opaque the one below it is; no colours.
    "keywords": ["USE_COLOR_ADD_ON", "USE_FADEMASK_ON", "USE_CAHNNEL_ALPHA_ON", "GREY"],
    "queue": 3000,
    "passes": [{ "blend": "alpha", "depthTest": false, "cull": "none" }]
}
uniform sampler2D _MainTex;
uniform vec4 _MainTex_ST, _Color, _ClipRect;                     // of the clip rectangle: left, bottom, right, top
uniform vec4 _MulColor, _AddColor, _MaskRect, _FadeRadius;       // edges in the same order, on the sheet
uniform float _Row;
uniform float _Cut;                                              // what is less opaque is nothing, for masks too
varying vec4 tint;
varying vec2 at, place2d, onSheet;
#ifdef VERTEX
void main() {
    vec3 world = worldPosition();
    tint = colour * _Color;
    at = uv * _MainTex_ST.xy + _MainTex_ST.zw;
    place2d = world.xy;
    onSheet = position.xy;
    gl_Position = clip(world);
}
#else
out vec4 result;
void main() {
    // The edges of panels are squeezed along, not across: the sharper of both ways counts.
    vec2 size = vec2(textureSize(_MainTex, 0)), x = dFdx(at) * size, y = dFdy(at) * size;
    float level = 0.5 * log2(max(min(dot(x, x), dot(y, y)), 1e-9));
    result = textureLod(_MainTex, at, level);
#ifdef USE_CAHNNEL_ALPHA_ON
    result.a = textureLod(_MainTex, at + vec2(0, 1.0 / _Row), level).r;
#endif
    result *= tint;
#ifdef USE_COLOR_ADD_ON
    result = vec4(result.rgb * _MulColor.rgb + _AddColor.rgb, result.a * _AddColor.a);
#endif
#ifdef GREY
    result.rgb = vec3(dot(result.rgb, vec3(0.3, 0.59, 0.11)));
#endif
    vec2 inside = step(_ClipRect.xy, place2d) * step(place2d, _ClipRect.zw);
    if (result.a * inside.x * inside.y < _Cut) discard;
#ifdef USE_FADEMASK_ON
    // After the cut: a mask with soft edges is itself as large as it is.
    vec4 within = clamp(vec4(onSheet - _MaskRect.xy, _MaskRect.zw - onSheet) / max(_FadeRadius, 0.001), 0.0, 1.0);
    result.a *= within.x * within.y * within.z * within.w;
#endif
}
#endif
