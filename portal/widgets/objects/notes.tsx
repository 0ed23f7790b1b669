import { Warning } from '#kit/actions/Warning.tsx'
import { formatNumber } from '#locale/formatNumbers.ts'
import { objectTexts } from '#locale/texts/objects.ts'
import { useTexts } from '#locale/translate.ts'

export function SentForApprovalNotice() {
  const t = useTexts(objectTexts)
  return <Warning role="status">{t('o.sent_for_approval')}</Warning>
}

/** Says how many more rows exist. Shown below a list if the server sent only its first rows. */
export function MoreRowsNote({ total, given }: { total: number; given: number }) {
  const t = useTexts(objectTexts)
  if (!(total > given)) return null
  return <p className="px-3 py-1.5 text-caption text-muted">{t('o.more', { n: formatNumber(total - given) })}</p>
}
