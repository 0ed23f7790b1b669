import type { ComponentProps } from 'react'
import { buttonVariants } from '#core/ui/Button.tsx'
import { UploadIcon } from '#locale/brivokUiIcons.ts'
import { useFieldProps } from './Field.tsx'

type Props = Pick<ComponentProps<'input'>, 'accept' | 'aria-label' | 'children'> & {
  onFile: (file: File) => void
}

/** Opens the file chooser and passes the file to `onFile`. The parent shows the file's name. */
export function FileButton({ onFile, children, ...input }: Props) {
  // Do not pass on `required`: the input is cleared after every choice, so it would always be invalid.
  const { id, 'aria-describedby': describedBy } = useFieldProps({})
  return (
    <label
      className={buttonVariants({
        className: 'relative cursor-pointer outline-accent outline-offset-2 has-focus-visible:outline-2',
      })}
    >
      <UploadIcon />
      {children}
      <input
        {...input}
        id={id}
        type="file"
        aria-describedby={describedBy}
        onChange={({ target }) => {
          const [file] = target.files ?? []
          // Cleared, so that choosing the same file again fires a change event.
          target.value = ''
          if (file) onFile(file)
        }}
        className="sr-only"
      />
    </label>
  )
}
