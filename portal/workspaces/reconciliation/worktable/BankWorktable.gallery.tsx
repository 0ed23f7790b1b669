import { useState } from 'react'
import { FailedState } from '#kit/loading/ScreenState.tsx'
import type { Movements } from '../movements.ts'
import { sampleRunMovement } from '../samples.fixture.ts'
import { BankWorktable, type WorktableProps } from './BankWorktable.tsx'
import { emptyWorktableState } from './worktableState.ts'

const LABELS = { banco: 'Banco Galicia', contabilidad: 'Libro mayor' }
const ROWS = [
  sampleRunMovement('banco', '1', 164_065_110, {
    concepto: 'Transferencia de la Cooperativa de Trabajo Textil del Sur Limitada',
  }),
  sampleRunMovement('banco', '2', -1_250_000, {
    concepto: 'Mantenimiento de cuenta',
    estado: 'propuesto',
    grupo: 'g1',
  }),
  sampleRunMovement('banco', '3', 348_000, {
    concepto: 'Cobro del exterior',
    moneda: 'USD',
    estado: 'confirmado',
    grupo: 'g2',
  }),
]

function Table({ rows = ROWS, ...mood }: Partial<WorktableProps>) {
  const [selected, onChange] = useState<Movements>([])
  const [state, onStateChange] = useState(emptyWorktableState)
  const held = { selected, onChange, state, onStateChange, rows, total: rows.length, labels: LABELS }
  return (
    <div className="@container flex flex-col gap-3">
      <BankWorktable {...held} preferenceKey="gallery:banco" disabled={false} loading={false} {...mood} />
    </div>
  )
}

export const EveryState = () => <Table />
export const ReadOnly = () => <Table disabled />
export const Reloading = () => <Table loading />
export const NothingFound = () => <Table rows={[]} />
export const Failed = () => <Table rows={[]} failure={<FailedState onRetry={() => {}} />} />
