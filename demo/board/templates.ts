import { randomUUID } from 'node:crypto'
import type { SectionRecord, TemplateRecord } from '#core/api/boardRecords.ts'
import type { Organization } from '../accounts.ts'
import { type Demo, statePerOwner } from '../demo.ts'
import { SECTION_FILES, type SectionFile } from './sections.ts'

type Template = SectionFile & Required<Pick<SectionFile, 'template'>>

/** The filters that a template leaves out, because they belong to one company, store or period. */
const OMITTED_FILTERS = { sociedad: 'la empresa', comercio: 'el comercio', desde: 'el rango de fechas' }

const savedTemplatesOf = statePerOwner((_: Organization): Template[] => [])

export const templatesOf = (demo: Demo, organization: Organization): Template[] => [
  ...SECTION_FILES.all().filter(
    (file): file is Template =>
      file.template !== undefined && (organization.sample || file.template.origen !== 'empresa'),
  ),
  ...savedTemplatesOf(organization, demo),
]

export const toTemplateRecord = ({ section, template }: Template): TemplateRecord => ({
  origen: 'brivok',
  ...template,
  nombre: section.titulo,
  descripcion: section.resumen,
  icono: section.icono,
})

/** Saves a copy of the section as a template for the whole company, and returns what was left out. */
export function saveTemplate(demo: Demo, organization: Organization, section: SectionRecord, resumen: string) {
  const { canvas: _, widgets: all, ...copy } = structuredClone(section)
  const se_quito = all.filter(({ personal }) => personal).map(({ titulo }) => `el widget personal “${titulo}”`)
  const widgets = all
    .filter(({ personal }) => !personal)
    .map(({ titulo, tipo, ancho, pestana, fuente = {} }, index) => {
      const { sociedad: _company, comercio: _store, desde: _from, hasta: _to, ...general } = fuente
      for (const [field, name] of Object.entries(OMITTED_FILTERS))
        if (fuente[field]) se_quito.push(`${name} de “${titulo}”`)
      return { id: String(index), titulo, tipo, ancho, pestana, fuente: general }
    })
  const id = `empresa.${randomUUID()}`
  savedTemplatesOf(organization, demo).push({
    section: { ...copy, resumen, widgets },
    template: { id, categoria: '', origen: 'empresa' },
  })
  return { id, se_quito }
}
