// The initial search text of the connections pane. In its own file, because the pane does not need the catalog.
let focus = ''

export const connectionFocus = () => focus

export function focusConnection(text: string) {
  focus = text
}
