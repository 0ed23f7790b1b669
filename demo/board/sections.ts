import { randomUUID } from 'node:crypto'
import type { SectionRecord, WidgetRecord } from '#core/api/boardRecords.ts'
import type { Organization } from '../accounts.ts'
import { type Demo, statePerOwner } from '../demo.ts'
import { modulesIn } from '../modulesIn.ts'
import { findById } from '../routes/requestValues.ts'

/**
 * A widget in a section's file. Its `id` only has to be unique within the section, because the board puts the section's
 * id before it: `ventas-total`.
 */
export type WidgetDraft = Omit<WidgetRecord, 'posicion' | 'seccion_id' | 'datos'>

export type SectionFile = {
  /** The position on the sample company's board. Omitted for a section that is only a template. */
  index?: number
  section: Omit<SectionRecord, 'widgets' | 'canvas'> & { widgets: WidgetDraft[] }
  /**
   * The section's entry in the gallery, which uses its name, description and icon. `origen` is `brivok` if omitted;
   * `empresa` means that the template is the sample company's own.
   */
  template?: { id: string; categoria: string; origen?: 'brivok' | 'empresa' | 'comunidad' }
}

export const SECTION_FILES = modulesIn<SectionFile>(new URL('../sections/', import.meta.url))

/** Returns a copy of the section for a board. It contains no data, so that loading a board calculates nothing. */
export function createSection({ section }: SectionFile, id = section.id): SectionRecord {
  const { widgets, ...copy } = structuredClone(section)
  return {
    ...copy,
    id,
    widgets: widgets.map((widget, posicion) => ({ ...widget, id: `${id}-${widget.id}`, posicion, seccion_id: id })),
  }
}

/**
 * Returns an organization's sections in board order. If you add one without a request from the portal, also emit a
 * `live` event that refreshes the board.
 */
export const sectionsOf = statePerOwner(({ sample }: Organization): SectionRecord[] =>
  SECTION_FILES.all()
    .filter(({ index }) => sample && index !== undefined)
    .sort((a, b) => (a.index ?? 0) - (b.index ?? 0))
    .map((file) => createSection(file)),
)

export const findSection = (demo: Demo, organization: Organization, id: unknown) =>
  findById(sectionsOf(organization, demo), id, 'esa sección')

/** Adds a section, always under a new id, because a browser stores a section's filters by its id. */
export function addSection(demo: Demo, organization: Organization, file: SectionFile): SectionRecord {
  const section = createSection(file, randomUUID())
  // The first records of an organization that started empty are from this month, so last month would show zeros.
  for (const { fuente } of organization.sample ? [] : section.widgets) {
    if (fuente?.periodo === 'mes_anterior') fuente.periodo = 'mes_actual'
  }
  sectionsOf(organization, demo).push(section)
  return section
}
