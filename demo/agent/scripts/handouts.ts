// Files for customers: the price list, a letter, a page and a picture.
import { formatCsv } from '#locale/csv.ts'
import { formatDate } from '#locale/formatDates.ts'
import { deliver } from '../../files/deliver.ts'
import { drawLandscape } from '../../files/write/landscape.ts'
import { writeLetter } from '../../files/write/letter.ts'
import { wholesaleList } from '../productStock.ts'
import { formatMoney, pluralize, resultWithSource, tradeOf } from '../recordsForQuestion.ts'
import { type Script, type ScriptContext, type Steps, say, toolCall } from '../script.ts'

const priceListFor = (context: ScriptContext) => wholesaleList(tradeOf(context))
const productsByLine = (context: ScriptContext) => [...Map.groupBy(priceListFor(context), ({ line }) => line)]
const stockStep = (context: ScriptContext) =>
  toolCall('ver_stock', {}, resultWithSource('Stock', priceListFor(context)))

function* deliverPriceList(context: ScriptContext): Steps {
  const rows = priceListFor(context).map(({ sku, name, line, priceCents }) => [sku, name, line, priceCents / 100])
  yield stockStep(context)
  yield* deliver(context, {
    name: 'Lista de precios.csv',
    content: formatCsv([['Código', 'Producto', 'Línea', 'Precio sin IVA'], ...rows], 'semicolon'),
    sheets: [{ nombre: 'Precios', filas: rows.length }],
  })
  yield say(`Acá está la lista vigente, con ${pluralize(rows.length, 'producto')}.`)
}

function* deliverCatalogue(context: ScriptContext): Steps {
  const sections = productsByLine(context).map(([line, products]) =>
    [`## ${line}`, ...products.map(({ name, priceCents }) => `- ${name}: ${formatMoney(priceCents)} más IVA`)].join(
      '\n',
    ),
  )
  yield stockStep(context)
  yield* deliver(context, {
    name: 'Catálogo.md',
    content: [`# ${context.session.organization.name}`, ...sections].join('\n\n'),
  })
  yield say('Acá está el catálogo en texto, ordenado por línea. Lo podés pegar en tu sitio.')
}

function* deliverLetter(context: ScriptContext): Steps {
  const { organization, user } = context.session
  yield stockStep(context)
  yield* deliver(context, {
    name: 'Carta a clientes.docx',
    content: writeLetter('Nuestra lista de precios', [
      formatDate(context.today),
      'Estimados clientes:',
      `Les acercamos la lista vigente de ${organization.name}, con ${pluralize(priceListFor(context).length, 'producto')}. Los precios no incluyen IVA.`,
      ...productsByLine(context).map(
        ([line, products]) =>
          `${line}: desde ${formatMoney(Math.min(...products.map(({ priceCents }) => priceCents)))}.`,
      ),
      'Quedamos a su disposición por cualquier consulta.',
      user.name,
    ]),
  })
  yield say('La carta está lista para que la revises. No se la envié a nadie.')
}

function* deliverPicture(context: ScriptContext): Steps {
  yield* deliver(context, { name: 'Portada.png', content: drawLandscape(context.words), command: 'generar_imagen' })
  yield say('En la demostración siempre dibujo un amanecer. En tu empresa, dibujo lo que me pidas.')
}

const handout = { reads: 'products', needs: ['ver_facturacion', 'exportar'] } as const

export default [
  {
    ...handout,
    when: /precios.*\b(csv|excel|archivo)\b|\b(csv|exporta\w*)\b.*precios/,
    example: 'Exportá la lista de precios en CSV.',
    steps: deliverPriceList,
  },
  {
    ...handout,
    when: /catalogo.*(texto|markdown|sitio)/,
    example: 'Pasame el catálogo en texto.',
    steps: deliverCatalogue,
  },
  { ...handout, when: /\bcarta\b.*clientes/, example: 'Escribí una carta para los clientes.', steps: deliverLetter },
  {
    needs: 'exportar',
    when: /\b(genera|crea|hace|arma|dibuja)\w* (una|otra) (imagen|ilustracion|portada)/,
    example: 'Generá una imagen para la portada.',
    steps: deliverPicture,
  },
] satisfies Script[]
