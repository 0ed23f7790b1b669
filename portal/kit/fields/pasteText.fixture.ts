/**
 * Pastes or drops a text into the focused input. Browsers insert nothing for a synthetic event, so this inserts what they
 * would: the text on one line.
 */
export function pasteText(text: string, eventName: 'paste' | 'drop' = 'paste') {
  const data = new DataTransfer()
  data.setData('text/plain', text)
  // Firefox ignores the data that is passed to the constructor of a `ClipboardEvent`.
  const paste = Object.assign(new Event(eventName, { bubbles: true, cancelable: true }), {
    [eventName === 'paste' ? 'clipboardData' : 'dataTransfer']: data,
  })
  if (document.activeElement?.dispatchEvent(paste))
    document.execCommand('insertText', false, text.trim().replace(/\n/g, ' '))
}
