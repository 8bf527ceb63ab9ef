{
    // Spectators: a strip of frames, each of which covers the stands again and again. The scale says how high one is, the
    // offset which one is shown.
    "properties": { "_maintex": "white", "_AlbedoColor": [1, 1, 1, 1] }
}
uniform sampler2D _maintex;
uniform vec4 _maintex_ST, _AlbedoColor;
varying vec3 world, facing, inShadowMap;
varying vec2 at;
#ifdef VERTEX
void main() {
    world = worldPosition();
    facing = worldNormal();
    inShadowMap = shadowPlace(world, facing);
    at = uv;
    gl_Position = clip(world);
}
#else
out vec4 result;
void main() {
    vec2 whole = at * _maintex_ST.xy;                            // smooth, unlike the place inside the frame
    vec2 place = vec2(at.x, fract(at.y)) * _maintex_ST.xy + _maintex_ST.zw;
    vec3 surface = textureGrad(_maintex, place, dFdx(whole), dFdy(whole)).rgb * _AlbedoColor.rgb;
    vec3 n = normalize(facing);
    float sun = smoothstep(-0.15, 1.0, dot(n, towardsLight.xyz)) * sunlight(inShadowMap);
    vec3 fill = ambient.rgb * mix(vec3(0.75, 0.85, 0.6), vec3(1.1), n.y * 0.5 + 0.5);
    result = vec4(surface * (fill + lightColour.rgb * sun), 1);
}
#endif
