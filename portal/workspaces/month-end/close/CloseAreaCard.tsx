/*
 * Displays one area of the monthly close with its state, its findings and a link to its portal
 * page. The severity filter comes from the parent and narrows the findings only: the state in the
 * header still describes the whole area. If no finding is left to display, the text says whether
 * the area has none or the filter hides them.
 */
import { Link } from 'react-router'
import type { CloseArea } from '#core/api/closeRecords.ts'
import { safePortalPath } from '#core/safeUrls.ts'
import { Card, CardDescription, CardHeader, CardTitle } from '#core/ui/Card.tsx'
import { Pill } from '#core/ui/Pill.tsx'
import { ConfirmIcon } from '#locale/brivokUiIcons.ts'
import { monthEndTexts } from '#locale/texts/monthEnd.ts'
import { useTexts } from '#locale/translate.ts'
import { TEXT_LINK } from '../../shared/page/TextButton.tsx'
import { levelTone } from '../closeTones.ts'
import { iconOfArea } from './closeAreas.ts'
import { FindingRow } from './FindingRow.tsx'

export type SeverityFilter = 'todos' | 'alerta' | 'atencion'

export function CloseAreaCard({ area, filter }: { area: CloseArea; filter: SeverityFilter }) {
  const t = useTexts(monthEndTexts)
  const Icon = iconOfArea(area.id)
  // Also the end of a text key, `close.area_…`, so each tone that `levelTone` can return needs a
  // text.
  const tone = levelTone(area.estado)
  // The path comes with the data. If it is not accepted as a portal path, the link is left out.
  const areaPath = safePortalPath(area.ruta)
  const findings = area.items ?? []
  // With one finding of `atencion` and the filter `alerta`, this is empty while `findings` has one
  // entry. The card then says that the filter hides findings, without the green icon of an area
  // that has none.
  const visibleFindings = findings.filter(({ tono }) => filter === 'todos' || tono === filter)
  return (
    <Card role="group" aria-label={area.titulo} className="flex min-w-0 flex-col gap-1.5 px-4.5 py-4">
      <CardHeader>
        <span className="grid size-8 shrink-0 place-items-center rounded-compact bg-soft text-muted">
          <Icon />
        </span>
        <div className="min-w-0 flex-1">
          <CardTitle className="whitespace-normal">{area.titulo}</CardTitle>
          <CardDescription className="whitespace-normal">{area.resumen}</CardDescription>
        </div>
        <Pill tone={tone}>{t(`close.area_${tone}`)}</Pill>
      </CardHeader>
      {visibleFindings.length ? (
        <ul className="divide-y divide-line/60">
          {visibleFindings.map((finding, index) => (
            <FindingRow key={index} finding={finding} linkText={t('close.go')} />
          ))}
        </ul>
      ) : (
        <p className="flex items-center gap-2.5 py-2.5 text-compact text-muted">
          <ConfirmIcon className={findings.length ? undefined : 'text-ok'} />
          {t(findings.length ? 'close.area_filtered' : 'close.area_empty')}
        </p>
      )}
      {areaPath && (
        <Link to={areaPath} className={`${TEXT_LINK} mt-auto self-start`}>
          {t('close.open_section')}
        </Link>
      )}
    </Card>
  )
}
