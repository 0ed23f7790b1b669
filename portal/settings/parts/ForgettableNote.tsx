import { type ReactNode, useId } from 'react'
import { IconButton } from '#core/ui/Button.tsx'
import { CloseIcon } from '#locale/brivokUiIcons.ts'

type Props = {
  text: string
  /** Pills shown before the text. */
  pills?: ReactNode
  label: string
  title?: string
  busy: boolean
  onForget: () => void
  /** The result of the last attempt to forget the note. */
  children?: ReactNode
}

/** A list item with a note of the assistant, and a button to forget it. */
export function ForgettableNote({ text, pills, label, title = label, busy, onForget, children }: Props) {
  const id = useId()
  return (
    <li className="flex flex-col gap-1.5 py-1.5">
      <div className="flex items-start gap-2">
        <p className="wrap-anywhere min-w-0 flex-1 py-0.75 text-compact leading-5.5">
          {pills && <span className="mr-2 inline-flex gap-1 align-top">{pills}</span>}
          <span id={id}>{text}</span>
        </p>
        <IconButton
          label={label}
          title={title}
          aria-describedby={id}
          aria-disabled={busy}
          onClick={() => busy || onForget()}
          className="size-7 aria-disabled:opacity-50 [&_svg]:size-3.5"
        >
          <CloseIcon />
        </IconButton>
      </div>
      {children}
    </li>
  )
}
