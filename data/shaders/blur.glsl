{
    // Blurs a picture along one axis: the first pass copies, then upward and sideways take turns, twice over.
    // _Parameter.x is the distance between the samples, in pixels.
    "properties": { "_MainTex": "white", "_Parameter": [1, -1, 0, 0] },
    "passes": [{ "define": "COPY" }, { "define": "UPWARD" }, {}, { "define": "UPWARD" }, {}]
}
uniform sampler2D _MainTex;
uniform vec4 _Parameter;
varying vec2 at;
#ifdef VERTEX
void main() { gl_Position = wholeTarget(at); }
#else
out vec4 result;
void main() {
    vec2 pixel = _Parameter.x / vec2(textureSize(_MainTex, 0));
#ifdef COPY
    result = texture(_MainTex, at);
#else
#ifdef UPWARD
    vec2 step = vec2(0, pixel.y);
#else
    vec2 step = vec2(pixel.x, 0);
#endif
    const float weights[4] = float[](0.324, 0.232, 0.0855, 0.0205);
    result = texture(_MainTex, at) * weights[0];
    for (int i = 1; i < 4; ++i)
        result += (texture(_MainTex, at + step * float(i)) + texture(_MainTex, at - step * float(i))) * weights[i];
#endif
}
#endif
