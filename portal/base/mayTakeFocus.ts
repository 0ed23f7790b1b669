/**
 * Whether a field may take the focus by itself. On a touch screen that brings up the keyboard, over what is still to be
 * seen.
 */
export const mayTakeFocus = () => !matchMedia('(pointer: coarse)').matches
