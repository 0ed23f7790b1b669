import { StatTile } from '#kit/page/StatTile.tsx'
import { AlertsIcon, ConfirmIcon, CustomersIcon, ShieldCheckIcon } from '#locale/brivokUiIcons.ts'
import { MISSING } from '#locale/formatNumbers.ts'
import { pluralize } from '../../shared/pluralize.ts'
import { progressTone } from '../closeTones.ts'
import type { FirmBoard } from './records.ts'

export function FirmTiles({ summary }: { summary: FirmBoard['resumen'] | undefined }) {
  return (
    <>
      <StatTile label="Empresas del estudio" value={summary?.total ?? MISSING} tone="blue" icon={CustomersIcon} />
      <StatTile
        label="Listas para cerrar"
        value={summary?.al_dia ?? MISSING}
        detail="Sin bloqueos ni advertencias"
        tone="green"
        icon={ConfirmIcon}
      />
      <StatTile
        label="Con bloqueos prioritarios"
        value={summary?.con_alertas ?? MISSING}
        detail={summary && pluralize(summary.decisiones_pendientes, 'decisión pendiente', 'decisiones pendientes')}
        tone={summary && (summary.con_alertas > 0 ? 'red' : 'green')}
        icon={AlertsIcon}
      />
      <StatTile
        label="Avance promedio de cierre"
        value={summary ? `${summary.promedio_cierre} %` : MISSING}
        detail="Cierre mensual continuo"
        tone={summary && (progressTone(summary.promedio_cierre) === 'ok' ? 'green' : 'amber')}
        icon={ShieldCheckIcon}
      />
    </>
  )
}
