import { randomUUID } from 'node:crypto'
import type { SectionRecord, WidgetRecord } from '#core/api/boardRecords.ts'
import type { Organisation } from '../accounts.ts'
import { type Demo, stateOf } from '../demo.ts'
import { modulesIn } from '../modulesIn.ts'
import { findById } from '../routes/sentValues.ts'

/** Its `id` need only differ within the section: on a board it follows the section's, as in `ventas-total`. */
export type WidgetDraft = Omit<WidgetRecord, 'posicion' | 'seccion_id' | 'datos'>

export type SectionFile = {
  /** Where it stands on the sample company's board; absent for one that is only a template. */
  index?: number
  section: Omit<SectionRecord, 'widgets' | 'canvas'> & { widgets: WidgetDraft[] }
  /**
   * Its entry in the gallery, which takes name, description and icon from the section. `origen` is `brivok` if absent;
   * a file that says `empresa` is the sample company's own.
   */
  template?: { id: string; categoria: string; origen?: 'brivok' | 'empresa' | 'comunidad' }
}

export const SECTION_FILES = modulesIn<SectionFile>(new URL('../sections/', import.meta.url))

/** A copy that its board may change. It carries no figures, so that reading a board computes none. */
export function sectionFrom({ section }: SectionFile, id = section.id): SectionRecord {
  const { widgets, ...copy } = structuredClone(section)
  return {
    ...copy,
    id,
    widgets: widgets.map((widget, posicion) => ({ ...widget, id: `${id}-${widget.id}`, posicion, seccion_id: id })),
  }
}

/** An organisation's sections in board order. Whoever adds one unasked emits a live event that refreshes the board. */
export const sectionsOf = stateOf(({ sample }: Organisation): SectionRecord[] =>
  SECTION_FILES.all()
    .filter(({ index }) => sample && index !== undefined)
    .sort((a, b) => (a.index ?? 0) - (b.index ?? 0))
    .map((file) => sectionFrom(file)),
)

export const findSection = (demo: Demo, organisation: Organisation, id: unknown) =>
  findById(sectionsOf(organisation, demo), id, 'esa sección')

/** Always under a new id: a browser keeps a section's filters under it. */
export function addSection(demo: Demo, organisation: Organisation, file: SectionFile): SectionRecord {
  const section = sectionFrom(file, randomUUID())
  // The first papers of an organisation that started empty are this month's: last month would show zeros.
  for (const { fuente } of organisation.sample ? [] : section.widgets) {
    if (fuente?.periodo === 'mes_anterior') fuente.periodo = 'mes_actual'
  }
  sectionsOf(organisation, demo).push(section)
  return section
}
