/**
 * Pastes a text into the focused input. Browsers insert nothing for a synthetic paste event, so this inserts what they
 * would: the text on one line.
 */
export function pasteText(text: string) {
  const clipboardData = new DataTransfer()
  clipboardData.setData('text/plain', text)
  // Firefox ignores the data that is passed to the constructor of a `ClipboardEvent`.
  const paste = Object.assign(new Event('paste', { bubbles: true, cancelable: true }), { clipboardData })
  if (document.activeElement?.dispatchEvent(paste))
    document.execCommand('insertText', false, text.trim().replace(/\n/g, ' '))
}
