import { Warning } from '#kit/actions/Warning.tsx'
import { formatNumber } from '#locale/formatNumbers.ts'
import { objectTexts } from '#locale/texts/objects.ts'
import { useTexts } from '#locale/translate.ts'

export function SentForApproval() {
  const t = useTexts(objectTexts)
  return <Warning role="status">{t('o.sent_for_approval')}</Warning>
}

/** Says how many rows are missing below a list of which the server sent only the first ones. */
export function MoreRowsNote({ total, given }: { total: number; given: number }) {
  const t = useTexts(objectTexts)
  if (!(total > given)) return null
  return <p className="px-3 py-1.5 text-caption text-muted">{t('o.more', { n: formatNumber(total - given) })}</p>
}
