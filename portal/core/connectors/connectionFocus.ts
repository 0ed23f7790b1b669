// In a file of its own, because the connections pane does not need the catalog.
let focus = ''

/** Returns the search text with which the connections pane opens. */
export const connectionFocus = () => focus

/** Sets the search text with which the connections pane opens, so that it shows only one service. */
export function focusConnection(text: string) {
  focus = text
}
