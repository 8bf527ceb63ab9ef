{
    // Takes what is bright out of a picture, blurs it along each axis, and adds it to what is on the screen.
    // _Parameter: distance between the samples in pixels, brightness at which it begins, strength.
    "properties": { "_MainTex": "white", "_Parameter": [1, 0.6, 0.33, 0] },
    "passes": [{ "define": "BRIGHT" }, { "define": "UPWARD" }, {}, { "define": "ADD", "blend": "add" }]
}
uniform sampler2D _MainTex;
uniform vec4 _Parameter;
varying vec2 at;
#ifdef VERTEX
void main() { gl_Position = wholeTarget(at); }
#else
out vec4 result;
void main() {
    vec2 pixel = 1.0 / vec2(textureSize(_MainTex, 0));
#if defined(BRIGHT)
    vec3 sum = vec3(0);                                          // four samples reach all pixels that fall on this one
    for (int i = 0; i < 4; ++i) sum += texture(_MainTex, at + pixel * (vec2(i % 2, i / 2) * 2.0 - 1.0)).rgb;
    result = vec4(max(sum / 4.0 - _Parameter.y, 0.0), 1);
#elif defined(ADD)
    result = vec4(texture(_MainTex, at).rgb * _Parameter.z, 1);
#else
#ifdef UPWARD
    vec2 step = vec2(0, pixel.y) * _Parameter.x;
#else
    vec2 step = vec2(pixel.x, 0) * _Parameter.x;
#endif
    const float weights[4] = float[](0.324, 0.232, 0.0855, 0.0205);
    result = texture(_MainTex, at) * weights[0];
    for (int i = 1; i < 4; ++i)
        result += (texture(_MainTex, at + step * float(i)) + texture(_MainTex, at - step * float(i))) * weights[i];
#endif
}
#endif
