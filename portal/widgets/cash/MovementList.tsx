import type { CashMovement } from '#core/api/treasuryRecords.ts'
import { formatDate } from '#locale/formatDates.ts'
import { formatPesos } from './projectionRules.ts'

/** Lists cash movements. The React key is the index, because two movements may be identical. */
export const MovementList = ({ movements }: { movements: Array<CashMovement & { tipo: string }> }) => (
  <ul className="grid grid-cols-1 gap-1.5 text-note">
    {[...movements.entries()].map(([index, { tipo, concepto, fecha, valor }]) => (
      <li key={index} className={`flex items-baseline gap-2 ${tipo === 'entrada' ? 'text-ok' : 'text-bad'}`}>
        <span className="size-1.5 shrink-0 -translate-y-px rounded-full bg-current" />
        <span className="wrap-anywhere min-w-0 flex-1 text-ink">
          {concepto}
          {/* The non-breaking space keeps the dot on the same line as the name. */}
          <span className="figures text-muted">{`\u00a0· ${formatDate(fecha)}`}</span>
        </span>
        <span className="figures font-semibold">{formatPesos(valor)}</span>
      </li>
    ))}
  </ul>
)
