import { classNames } from '#core/ui/classNames.ts'
import { commonTexts } from '#locale/texts/common.ts'
import { useTexts } from '#locale/translate.ts'

export function CopyFailure({ className }: { className?: string }) {
  const t = useTexts(commonTexts)
  return (
    <span role="alert" className={classNames('px-1 text-bad text-caption', className)}>
      {t('c.copiar_fallo')}
    </span>
  )
}
