{
    // Flat pictures in the world: see-through, seen from both sides, not lit.
    "properties": { "_MainTex": "white", "_Color": [1, 1, 1, 1] },
    "queue": 3000,
    "passes": [{ "blend": "alpha", "cull": "none" }]
}
uniform sampler2D _MainTex;
out vec4 result;
void main() { result = texture(_MainTex, at) * tint; }
