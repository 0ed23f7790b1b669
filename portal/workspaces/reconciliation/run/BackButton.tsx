import type { ReconciliationType } from '#core/api/bankAccountingRecords.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { classNames } from '#core/ui/classNames.ts'
import { useLanguage } from '#locale/language.ts'
import { reconciliationTexts } from '../reconciliationTexts.ts'

type Props = { tipo: ReconciliationType; onBack: () => void; className?: string }

export function BackButton({ tipo, onBack, className }: Props) {
  const { unitPlural } = reconciliationTexts(tipo, useLanguage())
  return (
    <ActionButton type="button" variant="ghost" onClick={onBack} className={classNames('print:hidden', className)}>
      ← {unitPlural}
    </ActionButton>
  )
}
