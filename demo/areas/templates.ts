/*
 * Lists the section templates of an organization, saves a section as a template, previews one and
 * installs one as a section. Preview and install find the template in the same way and differ in
 * whether the section is added to the board. Saving and installing require editar_tablero, while
 * listing and previewing do not.
 */
import { HTTPException } from 'hono/http-exception'
import { asText } from '#base/values.ts'
import type { TemplatePreviewRecord, TemplateRecord, WidgetRecord } from '#core/api/boardRecords.ts'
import type { Session } from '../accounts.ts'
import { addSection, createSection, findSection } from '../board/sections.ts'
import { saveTemplate, templatesOf, toTemplateRecord } from '../board/templates.ts'
import { computeWidgetData } from '../board/widgets.ts'
import { type Demo, rejectRequest } from '../demo.ts'
import { pageOf } from '../routes/pageOf.ts'
import { parseBody } from '../routes/requestValues.ts'
import { requirePermission } from '../routes/requirePermission.ts'

/** Returns the widget with its data. If the user may not see the data, returns the widget without data. */
function withDataIfVisible(demo: Demo, session: Session, widget: WidgetRecord): WidgetRecord {
  try {
    return { ...widget, datos: computeWidgetData(demo, session, widget) }
  } catch (error) {
    // One refused widget must not make the whole preview fail, so an HTTP error leaves just that
    // widget without data. Other errors are passed on, because they are not refusals.
    if (error instanceof HTTPException) return widget
    throw error
  }
}

export default function addSectionTemplateRoutes(demo: Demo) {
  // Searches only the templates of the session's organization, so an id that is not among them is
  // answered with 404.
  const findTemplate = ({ organization }: Session, id: string) =>
    templatesOf(demo, organization).find(({ template }) => template.id === id) ??
    rejectRequest(404, 'No encontramos esa plantilla.')

  demo.api.get('/templates', (c) => {
    const { q, origen } = c.req.query()
    const entries = templatesOf(demo, c.var.session.organization)
      .map(toTemplateRecord)
      .filter((entry) => !origen || entry.origen === origen)
    const search = ({ nombre, descripcion, categoria }: TemplateRecord) => [nombre, descripcion, categoria]
    // pageOf does the search and the sorting by name. The response takes its matching entries and
    // ignores the rest of the result.
    return c.json(
      pageOf(entries, { q, orden: 'nombre', dir: 'asc' }, { search, sorts: { nombre: ({ nombre }) => nombre } })
        .matching,
    )
  })

  demo.api.post('/templates', async (c) => {
    const { organization } = requirePermission(c.var.session, 'editar_tablero')
    const { seccion, descripcion } = await parseBody(c)
    const section = findSection(demo, organization, seccion)
    // Checked before the description, so an empty section is reported first and nothing is saved
    // in either case.
    if (!section.widgets.length) rejectRequest(400, 'Una sección vacía no se puede guardar como plantilla.')
    // After trim, a description of spaces is empty and counts as missing.
    const purpose = asText(descripcion).trim() || rejectRequest(400, 'Contá en una frase para qué sirve la sección.')
    return c.json(saveTemplate(demo, organization, section, purpose))
  })

  demo.api.get('/templates/:id/vista-previa', ({ var: { session }, req, json }) => {
    // Builds the section without calling addSection. The data of its widgets is computed for the
    // current session, so users with different permissions can see different previews.
    const { titulo: nombre, icono, widgets } = createSection(findTemplate(session, req.param('id')), 'vista-previa')
    const preview: TemplatePreviewRecord = {
      nombre,
      icono,
      widgets: widgets.map((w) => withDataIfVisible(demo, session, w)),
    }
    return json(preview)
  })

  demo.api.post('/templates/:id/install', ({ var: { session }, req, json }) => {
    const { organization } = requirePermission(session, 'editar_tablero')
    return json({ seccion: addSection(demo, organization, findTemplate(session, req.param('id'))) })
  })
}
