import type { SectionRecord } from '#core/api/boardRecords.ts'
import type { MenuModules } from '#core/api/sessionRecords.ts'
import type { Organisation, User } from '../accounts.ts'
import { type Demo, type DemoContext, refuse, stateOf } from '../demo.ts'
import { need } from '../routes/need.ts'

const SAMPLE_MODULES = ['correo', 'facturacion', 'bancos', 'stock']
const SAMPLE_SECTIONS = [
  {
    id: 'ventas',
    titulo: 'Ventas y cobros',
    icono: 'linea',
    resumen: 'Lo que vendimos, lo que ya entró y lo que falta cobrar.',
  },
  { id: 'cobranzas', titulo: 'Cobranzas', icono: 'cobros', resumen: 'Quién nos debe, desde cuándo y cuánto.' },
  { id: 'impuestos', titulo: 'Impuestos', icono: 'impuestos', resumen: 'IVA, retenciones y percepciones de cada mes.' },
  { id: 'vencimientos', titulo: 'Vencimientos', icono: 'calendario', resumen: 'Los pagos y los cobros que vienen.' },
]

/** An organisation's sections in board order. Whoever adds one emits a live event that refreshes the board. */
export const sectionsOf = stateOf(({ sample }: Organisation): SectionRecord[] =>
  sample ? SAMPLE_SECTIONS.map((section) => ({ ...section, widgets: [] })) : [],
)

/** A menu is one user's, in one organisation. */
const menusOf = stateOf((_: User) =>
  stateOf(({ sample }: Organisation): MenuModules => ({ modulos: sample ? SAMPLE_MODULES : [], orden: [] })),
)

export default function board(demo: Demo) {
  const menuOf = ({ var: { session } }: DemoContext) => menusOf(session.user, demo)(session.organisation, demo)

  demo.api.get('/board', (c) => c.json(sectionsOf(c.var.session.organisation, demo)))

  demo.api.delete('/sections/:id', (c) => {
    const { organisation } = need(c.var.session, 'editar_tablero')
    const sections = sectionsOf(organisation, demo)
    const place = sections.findIndex(({ id }) => id === c.req.param('id'))
    if (place < 0) refuse(404, 'No encontramos esa sección.')
    sections.splice(place, 1)
    return c.json({ ok: true })
  })

  demo.api.get('/auth/menu-modules', (c) => c.json(menuOf(c)))
  demo.api.put('/auth/menu-modules', async (c) => {
    const menu = menuOf(c)
    const { modulos, orden = menu.orden } = await c.req.json<MenuModules>()
    if (!Array.isArray(modulos) || !Array.isArray(orden)) refuse(400, 'El menú no es válido.')
    return c.json(Object.assign(menu, { modulos, orden }))
  })
}
