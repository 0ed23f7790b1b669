import { Link } from 'react-router'
import type { CloseFinding } from '#core/api/closeRecords.ts'
import { safePortalPath } from '#core/safeUrls.ts'
import { formatMoney } from '#locale/formatNumbers.ts'
import type { Icon } from '#locale/lineIcon.tsx'
import { widgetTexts } from '#locale/texts/widgets.ts'
import { useTexts } from '#locale/translate.ts'
import { TEXT_LINK } from '../../shared/page/TextButton.tsx'
import { FindingText } from '../FindingText.tsx'
import { SeverityIcon } from './SeverityIcon.tsx'

type Props = { finding: CloseFinding; linkText?: string; icon?: Icon }

export function FindingRow({ finding: { tono, texto, importe, ruta }, linkText, icon }: Props) {
  const t = useTexts(widgetTexts)
  const findingPath = safePortalPath(ruta)
  return (
    <li className="flex items-start gap-2.5 py-2.5">
      <SeverityIcon severity={tono} icon={icon} />
      <div className="min-w-0 flex-1">
        <FindingText text={texto} />
        {importe != null && <p className="figures whitespace-nowrap text-muted text-note">{formatMoney(importe)}</p>}
      </div>
      {findingPath && (
        <Link to={findingPath} title={t('w.see')} className={TEXT_LINK}>
          {linkText ?? t('w.see')}
        </Link>
      )}
    </li>
  )
}
