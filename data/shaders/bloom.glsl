{
    // Takes what is bright out of a picture, and adds it to what is on the screen. In between "blur" blurs it.
    // _Parameter: nothing, the brightness at which it begins, strength.
    "properties": { "_MainTex": "white", "_Parameter": [0, 0.6, 0.33, 0] },
    "passes": [{ "define": "BRIGHT" }, { "blend": "add" }]
}
uniform sampler2D _MainTex;
uniform vec4 _Parameter;
varying vec2 at;
#ifdef VERTEX
void main() { gl_Position = wholeTarget(at); }
#else
out vec4 result;
void main() {
#ifdef BRIGHT
    vec2 pixel = 1.0 / vec2(textureSize(_MainTex, 0));
    vec3 sum = vec3(0);                                          // four samples reach all pixels that fall on this one
    for (int i = 0; i < 4; ++i) sum += texture(_MainTex, at + pixel * (vec2(i % 2, i / 2) * 2.0 - 1.0)).rgb;
    result = vec4(max(sum / 4.0 - _Parameter.y, 0.0), 1);
#else
    result = vec4(texture(_MainTex, at).rgb * _Parameter.z, 1);
#endif
}
#endif
