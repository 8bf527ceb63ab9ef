{
    "properties": { "_MainTex": "white", "_Color": [1, 1, 1, 1] }
}
uniform sampler2D _MainTex;
out vec4 result;
void main() { result = texture(_MainTex, at) * tint; }
