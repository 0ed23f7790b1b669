import { useRef } from 'react'

/** Opens the file chooser for one file. Render `chooser` anywhere and call `choose` from a button. */
export function useFileChooser(accept: string, onFile: (file: File) => void) {
  const input = useRef<HTMLInputElement>(null)
  const chooser = (
    <input
      ref={input}
      type="file"
      hidden
      accept={accept}
      onChange={({ target }) => {
        const file = target.files?.[0]
        // Cleared, so that the user can choose the same file again after correcting it.
        target.value = ''
        if (file) onFile(file)
      }}
    />
  )
  return { chooser, choose: () => input.current?.click() }
}
