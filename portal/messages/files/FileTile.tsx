/*
 * Draws a file's icon in the middle of a square tile, with a plain file icon where neither name
 * nor format is recognised.
 */
import { classNames } from '#core/ui/classNames.ts'
import { fileIconFor, fileTileClass } from './fileIcons.ts'

export function FileTile({ nombre, formato, className }: { nombre: string; formato?: string; className?: string }) {
  const Icon = fileIconFor(nombre, formato)
  return (
    <span className={classNames('grid size-9 shrink-0 place-items-center rounded-control', fileTileClass, className)}>
      <Icon className="size-1/2" />
    </span>
  )
}
