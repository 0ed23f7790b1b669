// The text with which the connections pane starts its search, once. Apart from the catalogue, which the pane does not need.
let focus = ''

export const connectionFocus = () => focus

export function focusConnection(text: string) {
  focus = text
}
