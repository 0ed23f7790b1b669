// Messages that begin with "demo:" show how the chat behaves when something takes long or fails.
import { startTask } from '../../areas/tasks.ts'
import { BEST_SELLER_NAMES, BEST_SELLERS } from '../../company/trade/catalogue.ts'
import { SUPPLIER_NAMES } from '../../company/trade/names.ts'
import { SCRIPTS } from '../chooseScript.ts'
import { formatMoney } from '../recordsForQuestion.ts'
import { createTrialScriptFields, type Script, type ScriptContext, type Step, say, think, toolCall } from '../script.ts'

const LONG_ANSWER = 30_000

const opening = [say('Empiezo por el stock.'), toolCall('ver_stock', {}, { cantidad: BEST_SELLER_NAMES.length })]
const closing = [toolCall('ver_compras', {}, { cantidad: 0 }), say('Listo: revisé el stock y las compras.')]
const plain = [...opening, ...closing]

function stepsWithEveryEvent({ demo }: ScriptContext): Step[] {
  const studio = { type: 'studio', titulo: 'Resumen de stock', actualizadoEn: demo.now() } as const
  return [
    { type: 'title', title: 'Todos los eventos' },
    think('Primero miro el stock y después las compras.'),
    say('Este borrador se descarta.'),
    { type: 'discard_text' },
    { type: 'retry', attempt: 1, max: 3, waitMs: 1000, motivo: 'ocupado' },
    { type: 'wait', ms: 1000 },
    ...opening,
    { type: 'status', activo: true },
    { type: 'wait', ms: 900 },
    { type: 'status', activo: false },
    {
      type: 'tool',
      name: 'buscar_web',
      args: { consulta: 'precio del papel' },
      ok: false,
      result: { error: 'El sitio no respondió.' },
      ms: 800,
    },
    { type: 'notice', text: 'Sigo sin los precios de la web.' },
    { ...studio, fase: 'editando', accion: 'Ordenando los productos' },
    ...closing,
    { ...studio, fase: 'listo', accion: 'Vista lista' },
    { type: 'error', message: 'No pude guardar el resumen.' },
  ]
}

function createLongAnswerSteps(): Step[] {
  let text = '# El catálogo, producto por producto'
  for (let round = 1; text.length < LONG_ANSWER; round += 1) {
    text += `\n\n## Repaso ${round}`
    for (const [line, items] of Object.entries(BEST_SELLERS)) {
      for (const [name, pesos, supplier] of items) {
        text += `\n\n**${name}** es de la línea ${line} y figura en la lista mayorista a ${formatMoney(pesos * 100)} más IVA. Lo provee ${SUPPLIER_NAMES[supplier]}, que entrega en el depósito central.`
      }
    }
  }
  return [say(text.slice(0, LONG_ANSWER))]
}

function* startBackgroundTask(context: ScriptContext) {
  yield startTask(context, {
    etiqueta: 'Recuento de stock',
    objetivo: 'Contar los productos que más se venden.',
    ms: 8000,
    ending: `Terminó el recuento: hay ${BEST_SELLER_NAMES.length} productos.`,
  })
  yield say('Empecé el recuento. Te aviso acá cuando termine.')
}

const TRIALS: Record<string, Omit<Script, 'when' | 'example'>> = {
  eventos: { steps: stepsWithEveryEvent },
  larga: { steps: createLongAnswerSteps },
  lenta: { steps: [...opening, toolCall('ver_libros', { informe: 'mayor' }, {}, 45_000), ...closing] },
  espera: { steps: [...opening, { type: 'hold' }, ...closing] },
  corte: { steps: [...opening, { type: 'cut' }, toolCall('ver_libros', {}, {}, 4000), ...closing] },
  caida: { steps: [...opening, { type: 'crash' }] },
  error: { steps: [{ type: 'error', message: 'El asistente no está disponible en este momento.' }] },
  'dos mensajes': { steps: [...opening, { type: 'interjection', text: 'Mirá también las compras.' }, ...closing] },
  tarea: { steps: startBackgroundTask },
  rechazo: { steps: plain, fails: { status: 429, error: 'Llegaste al límite de mensajes de hoy.' } },
  reinicio: { steps: plain, fails: { status: 503, times: 2 } },
  registrado: { steps: plain, fails: { status: 502, times: 1, afterRecording: true } },
}

export default [
  ...Object.entries(TRIALS).map(([name, script]) => ({
    ...createTrialScriptFields(name),
    takesFiles: true,
    ...script,
  })),
  {
    when: /^demo:/,
    example: 'demo:',
    steps: () => [
      say(
        'Las pruebas que conozco:',
        SCRIPTS.all()
          .flat()
          .flatMap(({ example }) => (example.startsWith('demo: ') ? `- ${example}` : []))
          .join('\n'),
      ),
    ],
  },
] satisfies Script[]
