import type { ComponentProps } from 'react'
import { classNames } from '#core/ui/classNames.ts'
import { Dialog } from '#kit/dialogs/Dialog.tsx'

type Props = Omit<ComponentProps<typeof Dialog>, 'title' | 'subtitle'> & {
  titulo: string
  descripcion?: string
  /** The width in pixels. */
  ancho?: number
}

export function BooksDialog({ titulo, descripcion, ancho = 720, className, ...dialog }: Props) {
  return (
    <Dialog
      {...dialog}
      title={titulo}
      subtitle={descripcion}
      closeLabel="Cerrar"
      style={{ width: `min(${ancho}px, 94vw)` }}
      className={classNames('max-h-[90dvh]', className)}
    />
  )
}
