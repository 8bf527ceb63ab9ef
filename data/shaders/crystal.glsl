{
    // Cut glass: dark where one looks through it, bright along its edges and where a facet turns to the light. The finer
    // pass also shows what is behind it, broken by the facets. _Color.a fades it; _Glow is the light that comes from inside.
    "properties": { "_Color": [0.35, 0.7, 1, 1], "_Glow": [0, 0, 0, 0] },
    "queue": 2600,
    "passes": [{ "blend": "alpha", "depthWrite": true, "detail": 100 }, { "blend": "alpha", "depthWrite": true, "detail": 200, "define": "FINE" }]
}
uniform vec4 _Color, _Glow;
varying vec3 world, facing;
#ifdef VERTEX
void main() {
    world = worldPosition();
    facing = worldNormal();
    gl_Position = clip(world);
}
#else
out vec4 result;
void main() {
    vec3 n = normalize(facing), view = normalize(eye.xyz - world);
    float edge = pow(1.0 - abs(dot(n, view)), 2.0);
    float shine = pow(max(dot(n, normalize(view + towardsLight.xyz)), 0.0), 40.0);
    vec3 light = _Color.rgb * (0.12 + 0.25 * (n.y * 0.5 + 0.5) + 1.6 * edge) + shine * lightColour.rgb;
#ifdef FINE
    vec3 seen = refract(-view, n, 0.7);                          // what is behind the glass, as in a cut stone
    float facet = sin(seen.x * 17.0 + world.y * 9.0) * sin(seen.y * 23.0 - world.x * 7.0);
    light += _Color.rgb * 0.3 * smoothstep(0.35, 0.9, facet);
    light += _Color.rgb * 0.25 * smoothstep(0.7, 1.0, sin(world.y * 3.0 - clock.x * 1.4 + world.x)) * (0.3 + edge);       // a gleam that wanders up
#endif
    result = vec4(light + _Glow.rgb, _Color.a * clamp(0.72 + edge, 0.0, 1.0));
}
#endif
