{
    // A screen of lamps. From afar many pixels of the picture fall on one, so it takes their mean.
    "properties": { "_MainTex": "black" }
}
uniform sampler2D _MainTex;
out vec4 result;
void main() {
    vec2 right = dFdx(at) / 4.0, up = dFdy(at) / 4.0;
    vec3 sum = vec3(0);
    for (int i = 0; i < 16; ++i) sum += texture(_MainTex, at + right * (float(i % 4) - 1.5) + up * (float(i / 4) - 1.5)).rgb;
    vec2 lamp = abs(fract(at * vec2(320, 180)) - 0.5) * 2.0;     // seen only from close by
    float gap = smoothstep(0.5, 0.1, length(fwidth(at) * vec2(320, 180))) * smoothstep(0.7, 1.0, max(lamp.x, lamp.y));
    result = vec4(sum / 16.0 * 1.15 * (1.0 - 0.6 * gap), 1);
}
