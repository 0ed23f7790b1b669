import { type ReactNode, useId } from 'react'
import { Link } from 'react-router'
import { useCan } from '#core/access.ts'
import type { ClosingDecision, DecisionAction } from '#core/api/closeRecords.ts'
import { safePortalPath } from '#core/safeUrls.ts'
import { buttonVariants } from '#core/ui/Button.tsx'
import { Pill } from '#core/ui/Pill.tsx'
import { ArrowRightIcon, ClockIcon, ConfirmIcon } from '#locale/brivokUiIcons.ts'
import { formatCents } from '#locale/formatNumbers.ts'
import { monthEndTexts } from '#locale/texts/monthEnd.ts'
import { useTexts } from '#locale/translate.ts'
import { WriteButton } from '../../shared/forms/WriteButton.tsx'
import type { Writes } from '../../shared/page/useWrites.ts'
import { closeAreaLabels } from './closeAreas.ts'
import { SeverityIcon } from './SeverityIcon.tsx'

type Props = { decision: ClosingDecision; writes: Writes; onDecide: (action: DecisionAction) => unknown }

export function DecisionRow({ decision, writes, onDecide }: Props) {
  const t = useTexts(monthEndTexts)
  const editable = useCan()('editar_datos')
  const titleId = useId()
  const { id, titulo, detalle, importeCentavos } = decision
  const area = closeAreaLabels.get(decision.area)
  const decisionPath = safePortalPath(decision.ruta)
  const pending = decision.estado === 'pendiente'

  const renderActionButton = (action: DecisionAction, label: string, icon?: ReactNode) => (
    <WriteButton compact writes={writes} name={id} aria-describedby={titleId} onClick={() => onDecide(action)}>
      {icon}
      {label}
    </WriteButton>
  )

  return (
    <li className="col-span-full grid grid-cols-subgrid @3xl:items-center gap-y-2 py-3">
      <div className="flex min-w-0 items-start gap-2.5">
        <SeverityIcon severity={decision.severidad} />
        <div className="wrap-anywhere min-w-0">
          <div className="flex flex-wrap items-center gap-x-2 gap-y-1">
            <span id={titleId} className="font-semibold">
              {titulo}
            </span>
            {area && (
              <Pill>
                <span lang="es">{area}</span>
              </Pill>
            )}
          </div>
          {detalle && detalle !== titulo && <p className="text-muted text-note">{detalle}</p>}
        </div>
      </div>
      <div className="figures whitespace-nowrap @max-lg:pl-6.5 @lg:text-right font-semibold @max-3xl:empty:hidden">
        {importeCentavos != null && formatCents(importeCentavos)}
      </div>
      <div className="@max-3xl:col-span-full @max-sm:[&_svg]:hidden flex flex-wrap @3xl:justify-end gap-1.5 @max-3xl:pl-6.5 empty:hidden print:hidden">
        {decisionPath && (
          <Link to={decisionPath} aria-describedby={titleId} className={buttonVariants()}>
            {t('close.open')}
            <ArrowRightIcon />
          </Link>
        )}
        {editable && pending && renderActionButton({ accion: 'resolver' }, t('close.resolve'), <ConfirmIcon />)}
        {editable && pending && renderActionButton({ accion: 'posponer', dias: 3 }, t('close.snooze'), <ClockIcon />)}
        {editable && !pending && renderActionButton({ accion: 'reabrir' }, t('close.reopen'))}
      </div>
    </li>
  )
}
