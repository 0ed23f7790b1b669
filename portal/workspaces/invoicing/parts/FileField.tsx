import type { ReactNode } from 'react'
import { Field } from '#kit/fields/Field.tsx'
import { FileButton } from '#kit/fields/FileButton.tsx'

type Props = {
  label: string
  accept: string
  /** The chosen file, as a name or a picture. */
  chosen: ReactNode
  onFile: (file: File) => void
}

export function FileField({ label, chosen, ...button }: Props) {
  return (
    <Field label={label}>
      <div className="flex min-h-9 items-center gap-3">
        <FileButton aria-label={label} {...button}>
          Elegir archivo
        </FileButton>
        <span role="status" className="min-w-0 truncate text-muted text-note">
          {chosen || 'Sin elegir'}
        </span>
      </div>
    </Field>
  )
}
