/*
 * Two small messages that stand in for a preview: one while it loads, and one for a file that
 * cannot be previewed.
 */
import { classNames } from '#core/ui/classNames.ts'
import { filesTexts } from '#locale/texts/files.ts'
import { useTexts } from '#locale/translate.ts'
import { FileTile } from '../files/FileTile.tsx'

/**
 * A given `className` replaces the default padding and centering instead of adding to them, so a
 * caller must repeat what it wants to keep.
 */
export function PreviewLoadingLine({ className = 'py-16 text-center' }: { className?: string }) {
  const t = useTexts(filesTexts)
  return (
    <p role="status" className={classNames('text-compact text-muted motion-safe:animate-pulse', className)}>
      {t('files.loading')}
    </p>
  )
}

export function NoPreviewNotice({ nombre, formato }: { nombre: string; formato?: string }) {
  const t = useTexts(filesTexts)
  return (
    <div className="grid justify-items-center gap-3 px-4 py-16 text-center text-compact text-muted">
      <FileTile nombre={nombre} formato={formato} className="size-12" />
      <p className="max-w-72">{t('files.no_preview')}</p>
    </div>
  )
}
