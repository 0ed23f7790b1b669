/**
 * Whether a field may be focused automatically. On a touch screen this would open the on-screen keyboard, which hides
 * part of the page.
 */
export const isAutoFocusAllowed = () => !matchMedia('(pointer: coarse)').matches
