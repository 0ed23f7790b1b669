import type { PillTone } from '#core/ui/Pill.tsx'

export type StateLabel = { label: string; tone: PillTone }

export const PAYROLL_RUN_STATES = {
  borrador: { label: 'Borrador', tone: 'warn' },
  aprobada: { label: 'Aprobada', tone: 'accent' },
  pagada: { label: 'Pagada', tone: 'ok' },
} satisfies Record<string, StateLabel>

export const LEAVE_TYPES = {
  vacaciones: 'Vacaciones',
  enfermedad: 'Enfermedad',
  estudio: 'Examen / Estudio',
  maternidad_paternidad: 'Maternidad / Paternidad',
  sin_goce: 'Licencia sin goce',
  otro: 'Otra licencia',
}

export const EXPENSE_CATEGORIES = {
  viaticos: 'Viáticos y traslados',
  combustible: 'Combustible',
  comidas: 'Comidas',
  alojamiento: 'Alojamiento',
  insumos: 'Insumos',
  otros: 'Otros gastos',
}

export const EXPENSE_STATES = {
  pendiente: { label: 'Pendiente', tone: 'warn' },
  aprobada: { label: 'Aprobada', tone: 'ok' },
  rechazada: { label: 'Rechazada', tone: 'bad' },
  reembolsada: { label: 'Reembolsada', tone: 'ok' },
} satisfies Record<string, StateLabel>
