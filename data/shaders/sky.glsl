{
    // Seen behind everything: a gradient from the horizon upward, and a glow around the sun.
    "properties": {
        "_Horizon": [0.80, 0.88, 0.93, 1], "_Zenith": [0.26, 0.47, 0.74, 1], "_Ground": [0.35, 0.42, 0.38, 1]
    }
}
uniform vec4 _Horizon, _Zenith, _Ground;
varying vec3 way;
#ifdef VERTEX
void main() {
    vec2 corner = vec2(gl_VertexID == 1 ? 3.0 : -1.0, gl_VertexID == 2 ? 3.0 : -1.0);
    way = rayForward.xyz + rayRight.xyz * corner.x + rayUp.xyz * corner.y;
    gl_Position = vec4(corner, 1, 1);
}
#else
out vec4 result;
void main() {
    vec3 d = normalize(way);
    vec3 sky = mix(_Horizon.rgb, _Zenith.rgb, pow(clamp(d.y, 0.0, 1.0), 0.6));
    sky = mix(sky, _Ground.rgb, smoothstep(0.0, -0.1, d.y));
    float sun = max(dot(d, towardsLight.xyz), 0.0);
    result = vec4(sky + lightColour.rgb * (0.15 * pow(sun, 8.0) + 0.5 * pow(sun, 400.0)), 1);
}
#endif
