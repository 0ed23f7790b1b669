import { hasPermission } from '#core/access.ts'
import { platformsOf } from '../../areas/platforms.ts'
import { sectionsOf } from '../../board/sections.ts'
import { isAllowedRequest } from '../chooseScript.ts'
import { GUIDE_AREAS } from '../guideAreas.ts'
import { type Script, type ScriptContext, type Steps, say, toolCall } from '../script.ts'

const FEATURED = 4

function* answerCapabilities({ demo, session, request }: ScriptContext): Steps {
  const { organization } = session
  const categorias = GUIDE_AREAS.all()
    .toSorted((a, b) => a.index - b.index)
    .map(({ index: _, items, needs, ...area }) => ({
      ...area,
      ruta: !needs || hasPermission(session.user.access, needs) ? area.ruta : undefined,
      items: items
        .map(([titulo, detalle, ejemplo], index) => ({ id: `${area.id}-${index}`, titulo, detalle, ejemplo }))
        .filter(({ ejemplo }) => isAllowedRequest(session, ejemplo)),
    }))
  const destacadas = categorias
    .flatMap(({ icono, items: [first] }) => (first ? { etiqueta: first.titulo, prompt: first.ejemplo, icono } : []))
    .slice(0, FEATURED)
  const estado = {
    plataformas: platformsOf(organization, demo).flatMap(({ conectada, nombre }) => (conectada ? nombre : [])),
    secciones: sectionsOf(organization, demo).length,
    drive_conectado: Boolean(organization.sample),
  }
  yield toolCall('mostrar_capacidades', {}, { card: 'capacidades', categorias, destacadas, estado }, 600)
  // The assistant at the bottom of a screen shows only the text. Users see the examples after opening the complete
  // answer.
  const where = request.seccion ? 'Abrí la respuesta completa para elegir un ejemplo' : 'Elegí un ejemplo para probarlo'
  yield say(`${where}, o pedime lo que necesites con tus palabras.`)
}

export default [
  {
    when: /que (podes|sabes|puedes) hacer|^\W*ayuda\W*$|what can you do|o que voce (pode|sabe) fazer/,
    example: '¿Qué podés hacer?',
    steps: answerCapabilities,
  },
] satisfies Script[]
