import { ActionButton } from '#core/ui/Button.tsx'
import { classNames } from '#core/ui/classNames.ts'
import { ArrowPathIcon } from '#locale/brivokUiIcons.ts'
import { commonTexts } from '#locale/texts/common.ts'
import { useTexts } from '#locale/translate.ts'

type Props = { onRetry: () => void; className?: string; children: string }

/** A reading that failed, beside what is still worth showing. */
export function RetryLine({ onRetry, className, children }: Props) {
  const t = useTexts(commonTexts)
  return (
    <div className={classNames('flex flex-wrap items-center justify-between gap-x-3 gap-y-2', className)}>
      <p role="alert" className="text-compact text-warn">
        {children}
      </p>
      <ActionButton type="button" onClick={() => onRetry()}>
        <ArrowPathIcon />
        {t('c.volver_intentar')}
      </ActionButton>
    </div>
  )
}
