import { useRef } from 'react'

/** The system's file chooser, for one file. Draw `chooser` anywhere, and call `choose` from a button. */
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
        // Or the same file, once corrected, could not be chosen again.
        target.value = ''
        if (file) onFile(file)
      }}
    />
  )
  return { chooser, choose: () => input.current?.click() }
}
