// Shows the picture as it is, at whatever size.
void main() { result = texture(picture, at); }
