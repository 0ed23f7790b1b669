// This is a separate file, so that the connections pane does not load the catalog.
let focus = ''

/** Returns the search text with which the connections pane opens. */
export const connectionFocus = () => focus

/** Sets the search text with which the connections pane opens, so that it shows only one service. */
export function focusConnection(text: string) {
  focus = text
}
