import { randomUUID } from 'node:crypto'
import { HTTPException } from 'hono/http-exception'
import type { WidgetRecord } from '#core/api/boardRecords.ts'
import type { Session } from '../accounts.ts'
import { SECTION_FILES, type SectionFile, sectionFrom, sectionsOf } from '../board/sections.ts'
import { widgetData } from '../board/widgets.ts'
import { type Demo, refuse } from '../demo.ts'
import { need } from '../routes/need.ts'
import { pageOf } from '../routes/pageOf.ts'

const entryOf = ({ section, template }: SectionFile) =>
  template
    ? [{ origen: 'brivok', ...template, nombre: section.titulo, descripcion: section.resumen, icono: section.icono }]
    : []

const findTemplate = (id: string) =>
  SECTION_FILES.all().find(({ template }) => template?.id === id) ?? refuse(404, 'No encontramos esa plantilla.')

/** A widget that is refused to this user stays without figures, and the rest of the preview stands. */
function withData(demo: Demo, session: Session, widget: WidgetRecord): WidgetRecord {
  try {
    return { ...widget, datos: widgetData(demo, session, widget) }
  } catch (error) {
    if (error instanceof HTTPException) return widget
    throw error
  }
}

export default function templates(demo: Demo) {
  demo.api.get('/templates', (c) => {
    const { q, origen } = c.req.query()
    const entries = SECTION_FILES.all()
      .flatMap(entryOf)
      .filter((entry) => !origen || entry.origen === origen)
    const search = ({ nombre, descripcion, categoria }: (typeof entries)[number]) => [nombre, descripcion, categoria]
    return c.json(
      pageOf(entries, { q, orden: 'nombre', dir: 'asc' }, { search, sorts: { nombre: ({ nombre }) => nombre } })
        .matching,
    )
  })

  demo.api.get('/templates/:id/vista-previa', (c) => {
    const { titulo, icono, widgets } = sectionFrom(findTemplate(c.req.param('id')), 'vista-previa')
    return c.json({ nombre: titulo, icono, widgets: widgets.map((widget) => withData(demo, c.var.session, widget)) })
  })

  demo.api.post('/templates/:id/install', (c) => {
    const { organisation } = need(c.var.session, 'editar_tablero')
    // Always a new id: a browser keeps a section's filters under it.
    const seccion = sectionFrom(findTemplate(c.req.param('id')), randomUUID())
    sectionsOf(organisation, demo).push(seccion)
    return c.json({ seccion })
  })
}
