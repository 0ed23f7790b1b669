import type { CashMovement } from '#core/api/treasuryRecords.ts'
import { formatDate } from '#locale/formatDates.ts'
import { pesos } from './projectionRules.ts'

/** Two movements may be alike in everything, so they are told apart by their index. */
export const MovementLines = ({ movements }: { movements: Array<CashMovement & { tipo: string }> }) => (
  <ul className="grid grid-cols-1 gap-1.5 text-note">
    {[...movements.entries()].map(([index, { tipo, concepto, fecha, valor }]) => (
      <li key={index} className={`flex items-baseline gap-2 ${tipo === 'entrada' ? 'text-ok' : 'text-bad'}`}>
        <span className="size-1.5 shrink-0 -translate-y-px rounded-full bg-current" />
        <span className="wrap-anywhere min-w-0 flex-1 text-ink">
          {concepto}
          {/* The dot stays with the name where the date wraps. */}
          <span className="figures text-muted">{`\u00a0· ${formatDate(fecha)}`}</span>
        </span>
        <span className="figures font-semibold">{pesos(valor)}</span>
      </li>
    ))}
  </ul>
)
