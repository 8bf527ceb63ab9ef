{
    // One texture over the whole target.
    "properties": { "_MainTex": "white", "_Color": [1, 1, 1, 1] },
    "passes": [{ "depthTest": false, "depthWrite": false, "cull": "none" }]
}
uniform sampler2D _MainTex;
uniform vec4 _MainTex_ST, _Color;
varying vec2 at;
#ifdef VERTEX
void main() {
    gl_Position = wholeTarget(at);
    at = at * _MainTex_ST.xy + _MainTex_ST.zw;
}
#else
out vec4 result;
void main() { result = texture(_MainTex, at) * _Color; }
#endif
