import { useCan } from '#core/access.ts'
import { ignoreMisplacedClick } from '#messages/approvals/ignoreMisplacedClick.ts'
import { WriteButton } from '../shared/forms/WriteButton.tsx'
import type { Writes } from '../shared/page/useWrites.ts'
import type { Verdict } from './records.ts'

type Props = {
  record: { id: string; estado: string; empleadoNombre: string }
  writes: Writes
  onVerdict: (verdict: Verdict) => unknown
}

const VERDICTS = [
  ['aprobar', 'Aprobar', 'text-ok'],
  ['rechazar', 'Rechazar', 'text-bad'],
] as const

/**
 * Buttons to approve or reject a leave or expense claim. Shown only while it is pending, and to users who may decide.
 */
export function ApproveOrRejectButtons({ record, writes, onVerdict }: Props) {
  const can = useCan()
  if (record.estado !== 'pendiente' || !can('aprobar_datos')) return null
  return (
    <div className="flex flex-wrap justify-end gap-1.5 md:-my-1 md:flex-nowrap print:hidden">
      {VERDICTS.map(([verdict, label, tone]) => (
        <WriteButton
          compact
          disappears
          key={verdict}
          ref={verdict === 'aprobar' ? ignoreMisplacedClick : undefined}
          writes={writes}
          name={`${verdict} ${record.id}`}
          aria-label={`${label}: ${record.empleadoNombre}`}
          className={tone}
          onClick={() => onVerdict(verdict)}
        >
          {label}
        </WriteButton>
      ))}
    </div>
  )
}
