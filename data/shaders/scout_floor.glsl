{
    // A dark polished floor with a centre circle, lit in the middle and lost in the dark around it.
    "properties": { "_Color": [0.1, 0.24, 0.5, 1] }
}
uniform vec4 _Color;
varying vec3 world;
#ifdef VERTEX
void main() {
    world = worldPosition();
    gl_Position = clip(world);
}
#else
out vec4 result;
void main() {
    float far = length(world.xz * vec2(0.6, 1)), wide = fwidth(far);
    float rings = 0.0;
    for (int i = 0; i < 3; ++i) rings += 1.0 - smoothstep(0.02, 0.04 + wide * 1.5, abs(far - 3.5 - 4.0 * float(i)));
    float pool = exp(-far * far / 90.0);
    result = vec4(_Color.rgb * (0.06 + 0.45 * pool + 0.5 * rings * pool) + vec3(0.008, 0.014, 0.035) * (1.0 - pool), 1);
}
#endif
