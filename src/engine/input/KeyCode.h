/*
 * Keeps the keys in one list macro and expands it into an enum. Code that needs something for each
 * key hands EACH_KEY a macro taking a name and a number: the enum turns each pair into an
 * enumerator, and Describe turns the same pairs into texts. A key added to the list therefore
 * reaches both without further edits.
 */
#pragma once

// A declaration is enough for the reference that Describe takes, so users of the enum needn't
// include the scene's types.
template <class E>
class Enum;

// Every key and mouse button with its number, in the order in which key bindings look through them.
// Characters have their own numbers. Files keep the names.
// clang-format off
#define EACH_KEY(KEY) \
    KEY(None, 0) KEY(Backspace, 8) KEY(Tab, 9) KEY(Return, 13) KEY(Escape, 27) KEY(Space, 32) \
    KEY(Quote, 39) KEY(Comma, 44) KEY(Minus, 45) KEY(Period, 46) KEY(Slash, 47) \
    KEY(Alpha0, 48) KEY(Alpha1, 49) KEY(Alpha2, 50) KEY(Alpha3, 51) KEY(Alpha4, 52) \
    KEY(Alpha5, 53) KEY(Alpha6, 54) KEY(Alpha7, 55) KEY(Alpha8, 56) KEY(Alpha9, 57) \
    KEY(Semicolon, 59) KEY(Less, 60) KEY(Equals, 61) \
    KEY(LeftBracket, 91) KEY(Backslash, 92) KEY(RightBracket, 93) KEY(BackQuote, 96) \
    KEY(A, 97) KEY(B, 98) KEY(C, 99) KEY(D, 100) KEY(E, 101) KEY(F, 102) KEY(G, 103) KEY(H, 104) KEY(I, 105) \
    KEY(J, 106) KEY(K, 107) KEY(L, 108) KEY(M, 109) KEY(N, 110) KEY(O, 111) KEY(P, 112) KEY(Q, 113) KEY(R, 114) \
    KEY(S, 115) KEY(T, 116) KEY(U, 117) KEY(V, 118) KEY(W, 119) KEY(X, 120) KEY(Y, 121) KEY(Z, 122) \
    KEY(Delete, 127) \
    KEY(F1, 201) KEY(F2, 202) KEY(F3, 203) KEY(F4, 204) KEY(F5, 205) KEY(F6, 206) \
    KEY(F7, 207) KEY(F8, 208) KEY(F9, 209) KEY(F10, 210) KEY(F11, 211) KEY(F12, 212) \
    KEY(UpArrow, 220) KEY(DownArrow, 221) KEY(LeftArrow, 222) KEY(RightArrow, 223) \
    KEY(Insert, 224) KEY(Home, 225) KEY(End, 226) KEY(PageUp, 227) KEY(PageDown, 228) \
    KEY(LeftShift, 230) KEY(RightShift, 231) KEY(LeftControl, 232) KEY(RightControl, 233) \
    KEY(LeftAlt, 234) KEY(RightAlt, 235) KEY(LeftSystem, 236) KEY(RightSystem, 237) KEY(Menu, 238) \
    KEY(CapsLock, 240) KEY(NumLock, 241) KEY(ScrollLock, 242) KEY(Pause, 243) KEY(Print, 244) \
    KEY(Keypad0, 250) KEY(Keypad1, 251) KEY(Keypad2, 252) KEY(Keypad3, 253) KEY(Keypad4, 254) \
    KEY(Keypad5, 255) KEY(Keypad6, 256) KEY(Keypad7, 257) KEY(Keypad8, 258) KEY(Keypad9, 259) \
    KEY(KeypadPeriod, 260) KEY(KeypadDivide, 261) KEY(KeypadMultiply, 262) KEY(KeypadMinus, 263) \
    KEY(KeypadPlus, 264) KEY(KeypadEnter, 265) \
    KEY(Mouse0, 270) KEY(Mouse1, 271) KEY(Mouse2, 272) KEY(Mouse3, 273) KEY(Mouse4, 274) // left, right, middle
// clang-format on

enum class KeyCode
{
// KEY(A, 97) becomes "A = 97," here, and an enum allows the comma after its last entry. Only this
// helper is undefined again; EACH_KEY has to stay for other expansions.
#define LIST_KEY(name, number) name = number,
    EACH_KEY(LIST_KEY)
#undef LIST_KEY
};

// The texts are the enumerators' own names, so renaming a key changes its text, while renumbering
// it doesn't.
void Describe(Enum<KeyCode>& type); // the names
