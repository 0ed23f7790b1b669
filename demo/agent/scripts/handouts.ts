// Files for customers: the price list, a letter, a page and a picture.
import { formatCsv } from '#locale/csv.ts'
import { formatDate } from '#locale/formatDates.ts'
import { deliver } from '../../files/deliver.ts'
import { drawLandscape } from '../../files/write/landscape.ts'
import { writeLetter } from '../../files/write/letter.ts'
import { wholesaleList } from '../productStock.ts'
import { formatMoney, pluralize, readFrom, tradeOf } from '../recordsForQuestion.ts'
import { type Script, type ScriptContext, type Steps, say, toolCall } from '../script.ts'

const listOf = (ask: ScriptContext) => wholesaleList(tradeOf(ask))
const linesOf = (ask: ScriptContext) => [...Map.groupBy(listOf(ask), ({ line }) => line)]
const readStock = (ask: ScriptContext) => toolCall('ver_stock', {}, readFrom('Stock', listOf(ask)))

function* priceList(ask: ScriptContext): Steps {
  const rows = listOf(ask).map(({ sku, name, line, priceCents }) => [sku, name, line, priceCents / 100])
  yield readStock(ask)
  yield* deliver(ask, {
    name: 'Lista de precios.csv',
    content: formatCsv([['Código', 'Producto', 'Línea', 'Precio sin IVA'], ...rows], 'semicolon'),
    sheets: [{ nombre: 'Precios', filas: rows.length }],
  })
  yield say(`Acá está la lista vigente, con ${pluralize(rows.length, 'producto')}.`)
}

function* catalogue(ask: ScriptContext): Steps {
  const sections = linesOf(ask).map(([line, products]) =>
    [`## ${line}`, ...products.map(({ name, priceCents }) => `- ${name}: ${formatMoney(priceCents)} más IVA`)].join(
      '\n',
    ),
  )
  yield readStock(ask)
  yield* deliver(ask, {
    name: 'Catálogo.md',
    content: [`# ${ask.session.organisation.name}`, ...sections].join('\n\n'),
  })
  yield say('Acá está el catálogo en texto, ordenado por línea. Lo podés pegar en tu sitio.')
}

function* letter(ask: ScriptContext): Steps {
  const { organisation, user } = ask.session
  yield readStock(ask)
  yield* deliver(ask, {
    name: 'Carta a clientes.docx',
    content: writeLetter('Nuestra lista de precios', [
      formatDate(ask.today),
      'Estimados clientes:',
      `Les acercamos la lista vigente de ${organisation.name}, con ${pluralize(listOf(ask).length, 'producto')}. Los precios no incluyen IVA.`,
      ...linesOf(ask).map(
        ([line, products]) =>
          `${line}: desde ${formatMoney(Math.min(...products.map(({ priceCents }) => priceCents)))}.`,
      ),
      'Quedamos a su disposición por cualquier consulta.',
      user.name,
    ]),
  })
  yield say('La carta está lista para que la revises. No se la envié a nadie.')
}

function* picture(ask: ScriptContext): Steps {
  yield* deliver(ask, { name: 'Portada.png', content: drawLandscape(ask.words), command: 'generar_imagen' })
  yield say('En la demostración siempre dibujo un amanecer. En tu empresa, dibujo lo que me pidas.')
}

const handout = { reads: 'products', needs: ['ver_facturacion', 'exportar'] } as const

export default [
  {
    ...handout,
    when: /precios.*\b(csv|excel|archivo)\b|\b(csv|exporta\w*)\b.*precios/,
    example: 'Exportá la lista de precios en CSV.',
    steps: priceList,
  },
  { ...handout, when: /catalogo.*(texto|markdown|sitio)/, example: 'Pasame el catálogo en texto.', steps: catalogue },
  { ...handout, when: /\bcarta\b.*clientes/, example: 'Escribí una carta para los clientes.', steps: letter },
  {
    needs: 'exportar',
    when: /\b(genera|crea|hace|arma|dibuja)\w* (una|otra) (imagen|ilustracion|portada)/,
    example: 'Generá una imagen para la portada.',
    steps: picture,
  },
] satisfies Script[]
