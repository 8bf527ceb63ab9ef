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
    vec2 corner = vec2(gl_VertexID == 1 ? 3.0 : -1.0, gl_VertexID == 2 ? 3.0 : -1.0);
    at = (corner * 0.5 + 0.5) * _MainTex_ST.xy + _MainTex_ST.zw;
    gl_Position = vec4(corner, 0, 1);
}
#else
out vec4 result;
void main() { result = texture(_MainTex, at) * _Color; }
#endif
