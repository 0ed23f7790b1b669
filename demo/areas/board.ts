import type { MenuModules } from '#core/api/sessionRecords.ts'
import type { Organization, User } from '../accounts.ts'
import { facetsOf } from '../board/facets.ts'
import { findSection, SECTION_FILES, sectionsOf } from '../board/sections.ts'
import {
  computeWidgetData,
  computeWidgetDetail,
  findWidget,
  mayOpenSection,
  mayReadWidget,
  WIDGET_FILES,
} from '../board/widgets.ts'
import { type Demo, type DemoContext, rejectRequest, statePerOwner } from '../demo.ts'
import { requirePermission } from '../routes/requirePermission.ts'

const SAMPLE_MODULES = ['correo', 'facturacion', 'bancos', 'libros', 'stock', 'compras', 'pos']

/** Each user has a separate menu in each organization. */
const menusOf = statePerOwner((_: User) =>
  statePerOwner(({ sample }: Organization): MenuModules => ({ modulos: sample ? SAMPLE_MODULES : [], orden: [] })),
)

export default async function addBoardRoutes(demo: Demo) {
  await Promise.all([SECTION_FILES.load(), WIDGET_FILES.load()])
  const menuOf = ({ var: { session } }: DemoContext) => menusOf(session.user, demo)(session.organization, demo)

  demo.api.get('/board', ({ var: { session }, json }) =>
    json(
      sectionsOf(session.organization, demo)
        .filter((section) => mayOpenSection(session, section))
        // Leave out the widgets that the user may not see.
        .map((section) => ({
          ...section,
          widgets: section.widgets.filter((widget) => mayReadWidget(session, widget)),
        })),
    ),
  )

  demo.api.get('/sections/:id/filtros', ({ var: { session }, req, json }) =>
    json(facetsOf(demo, session, findSection(demo, session.organization, req.param('id')))),
  )

  demo.api.delete('/sections/:id', (c) => {
    const { organization } = requirePermission(c.var.session, 'editar_tablero')
    const sections = sectionsOf(organization, demo)
    sections.splice(sections.indexOf(findSection(demo, organization, c.req.param('id'))), 1)
    return c.json({ ok: true })
  })

  demo.api.post('/sections/:id/fijar', (c) => {
    findSection(demo, c.var.session.organization, c.req.param('id')).canvas = false
    return c.json({ ok: true })
  })

  for (const [ending, compute] of Object.entries({ data: computeWidgetData, detalle: computeWidgetDetail })) {
    demo.api.get(`/widgets/:id/${ending}`, ({ var: { session }, req, json }) =>
      json(compute(demo, session, findWidget(demo, session, req.param('id')), req.query())),
    )
  }

  demo.api.get('/auth/menu-modules', (c) => c.json(menuOf(c)))
  demo.api.put('/auth/menu-modules', async (c) => {
    const menu = menuOf(c)
    const { modulos, orden = menu.orden } = await c.req.json<MenuModules>()
    if (!Array.isArray(modulos) || !Array.isArray(orden)) rejectRequest(400, 'El menú no es válido.')
    return c.json(Object.assign(menu, { modulos, orden }))
  })
}
