import { classNames } from '#core/ui/classNames.ts'
import { CopiedStatus } from '#kit/actions/CopiedStatus.tsx'
import type { useCopy } from '#kit/actions/useCopy.ts'
import { commonTexts } from '#locale/texts/common.ts'
import { useTexts } from '#locale/translate.ts'

type Props = Pick<ReturnType<typeof useCopy>, 'copied' | 'failed'> & { className?: string }

/** Announces the result to screen readers. On screen, the button shows the success, and this component the failure. */
export function CopyOutcome({ copied, failed, className }: Props) {
  const t = useTexts(commonTexts)
  return (
    <>
      {copied && <CopiedStatus>{t('c.copiado')}</CopiedStatus>}
      {failed && (
        <span role="alert" className={classNames('px-1 text-bad text-caption', className)}>
          {t('c.copiar_fallo')}
        </span>
      )}
    </>
  )
}
