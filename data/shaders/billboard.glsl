{
    // Texts in the world that always face the camera. The letters have their colour already.
    "properties": { "_MainTex": "white", "_Color": [1, 1, 1, 1] },
    "queue": 3000,
    "passes": [{ "blend": "alpha", "cull": "none" }]
}
uniform sampler2D _MainTex;
varying vec4 tint;
varying vec2 at;
#ifdef VERTEX
void main() {
    tint = colour;
    at = uv;
    vec3 middle = vec4(0, 0, 0, 1) * placement();
    gl_Position = clip(middle + normalize(rayRight.xyz) * length(worldDirection(vec3(1, 0, 0))) * position.x
                              + normalize(rayUp.xyz) * length(worldDirection(vec3(0, 1, 0))) * position.y);
}
#else
out vec4 result;
void main() { result = texture(_MainTex, at) * tint; }
#endif
