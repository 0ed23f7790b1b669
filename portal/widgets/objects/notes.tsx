import { Warning } from '#kit/actions/Warning.tsx'
import { formatNumber } from '#locale/formatNumbers.ts'
import { objectTexts } from '#locale/texts/objects.ts'
import { useTexts } from '#locale/translate.ts'

export function SentForApproval() {
  const t = useTexts(objectTexts)
  return <Warning role="status">{t('o.sent_for_approval')}</Warning>
}

/** Under a list of which the server gave only the first rows. */
export function MoreRowsNote({ total, given }: { total: number; given: number }) {
  const t = useTexts(objectTexts)
  if (!(total > given)) return null
  return <p className="px-3 py-1.5 text-caption text-muted">{t('o.more', { n: formatNumber(total - given) })}</p>
}
