{
    // A film across the whole picture. It is as far away as can be, or before everything.
    "properties": { "_MainTex": "black", "_Color": [1, 1, 1, 1] },
    "passes": [{ "blend": "alpha", "cull": "none", "depthWrite": true }]
}
uniform sampler2D _MainTex;
uniform vec4 _Color;
out vec4 result;
void main() { result = texture(_MainTex, at) * _Color; }
