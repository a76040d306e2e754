/** The route "/": nothing of its own; the navigator leads on to the home tab or to the sign-in screen. */
export const StartScreen = () => null;
