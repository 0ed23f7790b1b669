// Files for customers: the price list, a letter, a page and a picture.
import { formatCsv } from '#locale/csv.ts'
import { formatDate } from '#locale/formatDates.ts'
import { deliverFile } from '../../files/deliverFile.ts'
import { drawLandscape } from '../../files/write/landscape.ts'
import { writeLetter } from '../../files/write/letter.ts'
import { createWholesalePriceList } from '../productStock.ts'
import { formatMoney, getTradeRecords, pluralize, resultWithSource } from '../recordsForQuestion.ts'
import { type Script, type ScriptContext, type Steps, say, toolCall } from '../script.ts'

/**
 * Rebuilt from the trade records at each call. The lookup step, the file and the count in the
 * message all go through it, so they describe the same products.
 */
const createCurrentPriceList = (context: ScriptContext) => createWholesalePriceList(getTradeRecords(context))
/**
 * Gives pairs of a line and its products. Lines keep the order in which they first appear in the
 * price list, and a line without products doesn't occur.
 */
const groupProductsByLine = (context: ScriptContext) => [
  ...Map.groupBy(createCurrentPriceList(context), ({ line }) => line),
]
/**
 * Shown before the file in the three answers that use prices, so that the user sees where the
 * figures come from.
 */
const createPriceListStep = (context: ScriptContext) =>
  toolCall('ver_stock', {}, resultWithSource('Stock', createCurrentPriceList(context)))

/**
 * Shows the lookup, then the file, then the message.
 */
function* deliverPriceList(context: ScriptContext): Steps {
  // The order of the fields must match the heading row below. Prices become plain numbers in
  // pesos, so 125050 cents is written from 1250.5.
  const rows = createCurrentPriceList(context).map(({ sku, name, line, priceCents }) => [
    sku,
    name,
    line,
    priceCents / 100,
  ])
  yield createPriceListStep(context)
  // Delegating with yield* passes the steps of deliverFile into this answer and waits for them to
  // end before the closing message. The row count leaves out the heading.
  yield* deliverFile(context, {
    name: 'Lista de precios.csv',
    content: formatCsv([['Código', 'Producto', 'Línea', 'Precio sin IVA'], ...rows], 'semicolon'),
    sheets: [{ nombre: 'Precios', filas: rows.length }],
  })
  yield say(`Acá está la lista vigente, con ${pluralize(rows.length, 'producto')}.`)
}

/**
 * Writes one Markdown section for each line. Products are joined by single line breaks so that
 * they form one list, and sections by blank lines.
 */
function* deliverCatalogue(context: ScriptContext): Steps {
  const sections = groupProductsByLine(context).map(([line, products]) =>
    [`## ${line}`, ...products.map(({ name, priceCents }) => `- ${name}: ${formatMoney(priceCents)} más IVA`)].join(
      '\n',
    ),
  )
  yield createPriceListStep(context)
  yield* deliverFile(context, {
    name: 'Catálogo.md',
    content: [`# ${context.session.organization.name}`, ...sections].join('\n\n'),
  })
  yield say('Acá está el catálogo en texto, ordenado por línea. Lo podés pegar en tu sitio.')
}

/**
 * Uses the same price list, but gives only the lowest price of each line: with products at 90,000
 * and 120,000 cents, the paragraph starts from 90,000. Math.min always has a value here, because
 * each group has at least one product.
 */
function* deliverLetter(context: ScriptContext): Steps {
  const { organization, user } = context.session
  yield createPriceListStep(context)
  yield* deliverFile(context, {
    name: 'Carta a clientes.docx',
    content: writeLetter('Nuestra lista de precios', [
      formatDate(context.today),
      'Estimados clientes:',
      `Les acercamos la lista vigente de ${organization.name}, con ${pluralize(createCurrentPriceList(context).length, 'producto')}. Los precios no incluyen IVA.`,
      ...groupProductsByLine(context).map(
        ([line, products]) =>
          `${line}: desde ${formatMoney(Math.min(...products.map(({ priceCents }) => priceCents)))}.`,
      ),
      'Quedamos a su disposición por cualquier consulta.',
      user.name,
    ]),
  })
  yield say('La carta está lista para que la revises. No se la envié a nadie.')
}

/**
 * Reads no products, so there is no lookup step before the file.
 */
function* deliverPicture(context: ScriptContext): Steps {
  // The drawing function receives the words of the request. This is the only delivery here that
  // names its own command.
  yield* deliverFile(context, { name: 'Portada.png', content: drawLandscape(context.words), command: 'generar_imagen' })
  yield say('En la demostración siempre dibujo un amanecer. En tu empresa, dibujo lo que me pidas.')
}

/**
 * Both permissions are listed because these files show prices and also leave the program. The
 * picture at the end of the list asks only for the second.
 */
const handout = { reads: 'products', needs: ['ver_facturacion', 'exportar'] } as const

/**
 * The price pattern accepts either order: "lista de precios en csv" fits the first half and
 * "exportame los precios" the second. The word excel counts only after precios.
 */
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
