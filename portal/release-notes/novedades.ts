/*
 * Holds the release notes in three languages and picks the texts of one language for display. The
 * entries are written in Spanish and English, with their Portuguese either inside the entry or in
 * a separate table keyed by Spanish title. While the module loads, `addPortugueseTexts` copies the
 * matching translations into the entries themselves, so an importer sees the list only after this
 * merge. `textoDeNovedad` then reduces an entry to four fields without a language suffix, with
 * Spanish in place of an incomplete Portuguese translation.
 */
import { pickByLanguage } from '#locale/language.ts'
import type { NOVEDAD_ICONS } from './novedadIcons.ts'

export { NOVEDADES_VERSION } from '#core/updates/novedadesVersion.ts'

/**
 * The field names equal those in `Novedad`, because `addPortugueseTexts` copies such an object
 * into an entry as it is. Only the date may be left out: `portugueseIfComplete` can derive it from
 * `fecha`, while the other three texts have no substitute.
 */
type Portuguese = { fecha_pt?: string; titulo_pt: string; resumen_pt: string; items_pt: string[] }

/**
 * Fields without a suffix are Spanish and, like most `_en` fields, hold text for the reader. The
 * Portuguese ones are optional because an entry may receive them from a table after it was
 * created. A forgotten translation is therefore no type error; the test over `NOVEDADES` notices
 * it by the Spanish texts that appear instead.
 */
export type Novedad = Partial<Portuguese> & {
  /** The month of the release; not shown. */
  version: string
  /**
   * Free text for the reader, not a date that can be parsed or sorted by. It also serves as the
   * Portuguese date, unless `fecha_pt` is set or the text is 'Lo último'.
   */
  fecha: string
  fecha_en: string
  nuevo?: boolean
  /**
   * A name that is not a key of `NOVEDAD_ICONS` does not compile. The import is type-only, so this
   * module does not load the icons at run time.
   */
  icon: keyof typeof NOVEDAD_ICONS
  /**
   * Also the key under which `addPortugueseTexts` looks for a translation. If the title of an
   * entry without its own Portuguese texts is reworded, its key in `NOVEDADES_PT` has to change
   * too, or the entry appears in Spanish to Portuguese readers.
   */
  titulo: string
  titulo_en: string
  /**
   * Has to differ in each language, even for very short texts: the test counts three different
   * summaries per entry to detect a fallback to Spanish.
   */
  resumen: string
  resumen_en: string
  /**
   * The number of points is part of the match with a translation. If 'Tu idioma y tus colores' got
   * a third point here while its table still had two, the translation would no longer be applied.
   * The test also requires equal counts in the three languages.
   */
  items: string[]
  items_en: string[]
}

/**
 * Returns the Portuguese texts of an entry. Returns undefined if one is missing, so that no entry is half in Spanish.
 */
function portugueseIfComplete({ fecha, fecha_pt, titulo_pt, resumen_pt, items_pt }: Novedad) {
  // An empty string counts as missing. An empty `items_pt` array does not, because arrays are
  // truthy.
  if (!titulo_pt || !resumen_pt || !items_pt) return undefined
  // Lets the entries of the latest release do without `fecha_pt`. The comparison is exact, so
  // rewording 'Lo último' in `FIRST_RELEASE` requires the same change here. Any other date is
  // passed on in Spanish: 'Antes' stays 'Antes', which is also a Portuguese word.
  const translatedDate = fecha === 'Lo último' ? 'Mais recente' : fecha
  // An explicit `fecha_pt` wins over the derived date. The keys are the same as in the Spanish and
  // English objects of `textoDeNovedad`, so that this result can stand beside them.
  return { fecha: fecha_pt ?? translatedDate, titulo: titulo_pt, resumen: resumen_pt, items: items_pt }
}

/**
 * Builds the texts of each language under the same four keys and lets `pickByLanguage` choose, so
 * the caller needs no suffixes. For 'pt', an entry with `titulo_pt` and `items_pt` but no
 * `resumen_pt` comes back with even its title in Spanish. The returned `items` is the entry's own
 * array, not a copy: changing it would change the entry for later calls too.
 */
export function textoDeNovedad(entry: Novedad, language: string) {
  const { fecha, titulo, resumen, items } = entry
  const spanish = { fecha, titulo, resumen, items }
  const english = { fecha: entry.fecha_en, titulo: entry.titulo_en, resumen: entry.resumen_en, items: entry.items_en }
  // The fallback replaces the whole object, not single fields, which is what keeps the two
  // languages from mixing.
  return pickByLanguage(language, spanish, english, portugueseIfComplete(entry) ?? spanish)
}

/**
 * The key must equal the entry's `titulo` exactly, including accents and capitals. An object holds
 * a key only once, which is why a repeated title needs another table in the list.
 */
type Translations = Record<string, Portuguese>

/**
 * The Portuguese translations by Spanish title, for entries that contain none. Entries with the same title need
 * separate tables.
 */
export const NOVEDADES_PT: Translations[] = [
  {
    'Ingreso en dos pasos': {
      titulo_pt: 'Entrada em duas etapas',
      resumen_pt: 'Se a sua empresa exigir, além da senha você usa um código do seu celular.',
      items_pt: [
        'Você ativa ao entrar, escaneando um código QR com seu app autenticador.',
        'Se perder o celular, você entra com um dos seus códigos de recuperação.',
      ],
    },
    'Tu idioma y tus colores': {
      titulo_pt: 'Seu idioma e suas cores',
      resumen_pt: 'Escolha em Configurações a aparência do BRIVOK e o idioma em que ele fala.',
      items_pt: [
        'O chat e as configurações estão em espanhol, inglês e português.',
        'São oito temas, um deles escuro.',
      ],
    },
  },
  {},
  {},
  {},
  {},
  {},
  {},
  {},
  {},
]

/**
 * Spread into each entry below, so a change here reaches all of them. The spread copies the fields
 * into a new object, and the Portuguese texts added later to one entry therefore do not appear in
 * the others. None of the entries sets `fecha_pt`, so their Portuguese date, 'Mais recente',
 * depends on this exact `fecha`.
 */
const FIRST_RELEASE = { version: 'Diciembre 2026', fecha: 'Lo último', fecha_en: 'Latest' }

/** Newest first. */
export const NOVEDADES: [Novedad, ...Novedad[]] = [
  {
    ...FIRST_RELEASE,
    nuevo: true,
    icon: 'ChatBubbleOvalLeftIcon',
    titulo: 'Trabajá conversando',
    titulo_en: 'Work by chatting',
    titulo_pt: 'Trabalhe conversando',
    resumen: 'Pedile al asistente lo que necesitás y seguí cada paso mientras responde.',
    resumen_en: 'Ask the assistant for what you need and follow each step as it answers.',
    resumen_pt: 'Peça ao assistente o que você precisa e acompanhe cada passo da resposta.',
    items: [
      'Adjuntá planillas, PDF e imágenes a tu mensaje.',
      'Lo que escribís mientras responde espera su turno.',
      'Si se corta la conexión, la respuesta sigue cuando vuelve.',
    ],
    items_en: [
      'Attach spreadsheets, PDFs and pictures to your message.',
      'What you write while it is answering waits its turn.',
      'If the connection drops, the answer continues when it is back.',
    ],
    items_pt: [
      'Anexe planilhas, PDFs e imagens à sua mensagem.',
      'O que você escreve durante a resposta espera a sua vez.',
      'Se a conexão cair, a resposta continua quando ela voltar.',
    ],
  },
  {
    ...FIRST_RELEASE,
    nuevo: true,
    icon: 'DocumentTextIcon',
    titulo: 'Facturá de una o de a cientos',
    titulo_en: 'Invoice one by one or by the hundred',
    titulo_pt: 'Fature uma a uma ou às centenas',
    resumen: 'Emití comprobantes con CAE, envialos por correo y seguí quién te debe y desde cuándo.',
    resumen_en: 'Issue invoices with their CAE, email them, and see who owes you and since when.',
    resumen_pt: 'Emita comprovantes com CAE, envie por e-mail e acompanhe quem deve a você e desde quando.',
    items: [
      'Los abonos, los listados de clientes y las ventas de tu tienda llegan como borradores para revisar.',
      'Autorizás los borradores del mes en un solo paso, después de ver muestras y excepciones.',
      'Cada cliente y proveedor puede tener su página privada con sus comprobantes.',
    ],
    items_en: [
      'Subscriptions, customer listings and your shop’s sales arrive as drafts to review.',
      'You authorize the month’s drafts in one step, after seeing samples and exceptions.',
      'Each customer and supplier can have a private page with their vouchers.',
    ],
    items_pt: [
      'As assinaturas, as listas de clientes e as vendas da sua loja chegam como rascunhos para revisar.',
      'Você autoriza os rascunhos do mês em um só passo, depois de ver amostras e exceções.',
      'Cada cliente e fornecedor pode ter uma página privada com seus comprovantes.',
    ],
  },
  {
    ...FIRST_RELEASE,
    nuevo: true,
    icon: 'BuildingLibraryIcon',
    titulo: 'Bancos y tarjetas, conciliados',
    titulo_en: 'Banks and cards, reconciled',
    titulo_pt: 'Bancos e cartões, conciliados',
    resumen: 'Conectá tus bancos y procesadoras, y seguí cada venta hasta que se acredita.',
    resumen_en: 'Connect your banks and card processors, and follow each sale until it is credited.',
    resumen_pt: 'Conecte seus bancos e processadoras e acompanhe cada venda até o crédito.',
    items: [
      'Ves saldos, movimientos, cheques y vencimientos, y cómo queda la caja en los próximos días.',
      'Cada liquidación muestra sus comisiones, sus retenciones y el costo de las cuotas.',
      'Una persona prepara el cierre de la conciliación y otra lo certifica.',
    ],
    items_en: [
      'You see balances, movements, checks and due dates, and where cash will stand in the coming days.',
      'Each settlement shows its fees, its withholdings and the cost of installments.',
      'One person prepares the close of a reconciliation and another certifies it.',
    ],
    items_pt: [
      'Você vê saldos, movimentos, cheques e vencimentos, e como fica o caixa nos próximos dias.',
      'Cada liquidação mostra suas tarifas, suas retenções e o custo das parcelas.',
      'Uma pessoa prepara o fechamento da conciliação e outra o certifica.',
    ],
  },
  {
    ...FIRST_RELEASE,
    nuevo: true,
    icon: 'TableCellsIcon',
    titulo: 'Tus propios tableros',
    titulo_en: 'Dashboards of your own',
    titulo_pt: 'Seus próprios painéis',
    resumen: 'Instalá una plantilla, o pedile una sección al asistente y mirá cómo la arma.',
    resumen_en: 'Install a template, or ask the assistant for a board and watch it being built.',
    resumen_pt: 'Instale um modelo ou peça uma seção ao assistente e veja como ele a monta.',
    items: [
      'Un clic en un gráfico abre los registros que hay detrás.',
      'Podés pedir que te avisemos cuando un número pasa cierto valor, o recibir la sección entera cada lunes.',
      'Para todo lo demás, armás tus propias tablas, con formularios y los datos de tus planillas.',
    ],
    items_en: [
      'A click on a chart opens the records behind it.',
      'You can ask for an alert when a figure passes a value, or get the whole board every Monday.',
      'For everything else you build tables of your own, with forms and the data from your spreadsheets.',
    ],
    items_pt: [
      'Um clique em um gráfico abre os registros por trás dele.',
      'Você pode pedir um aviso quando um número passar de certo valor ou receber a seção inteira toda segunda-feira.',
      'Para todo o resto, você monta suas próprias tabelas, com formulários e os dados das suas planilhas.',
    ],
  },
  {
    ...FIRST_RELEASE,
    nuevo: true,
    icon: 'ShoppingBagIcon',
    titulo: 'De la compra al mostrador',
    titulo_en: 'From the purchase to the counter',
    titulo_pt: 'Da compra ao balcão',
    resumen: 'Compras, stock, producción y punto de venta trabajan con el mismo catálogo.',
    resumen_en: 'Purchases, stock, production and the point of sale work with one catalog.',
    resumen_pt: 'Compras, estoque, produção e ponto de venda usam o mesmo catálogo.',
    items: [
      'Lo que recibís entra al depósito y lo que vendés sale de él.',
      'Las órdenes de pago se aprueban antes de pagarse, con sus retenciones.',
      'Seguís tus oportunidades de venta y los reclamos de tus clientes, cada uno con su estado.',
    ],
    items_en: [
      'What you receive enters the warehouse, and what you sell leaves it.',
      'Payment orders are approved before they are paid, with their withholdings.',
      'You follow your sales opportunities and your customers’ tickets, each with its state.',
    ],
    items_pt: [
      'O que você recebe entra no depósito, e o que vende sai dele.',
      'As ordens de pagamento são aprovadas antes de pagas, com suas retenções.',
      'Você acompanha suas oportunidades de venda e os chamados dos clientes, cada um com seu estado.',
    ],
  },
  {
    ...FIRST_RELEASE,
    nuevo: true,
    icon: 'CalendarDaysIcon',
    titulo: 'Los libros y el cierre del mes',
    titulo_en: 'The books and the month’s close',
    titulo_pt: 'Os livros e o fechamento do mês',
    resumen: 'Llevá la contabilidad hasta el balance, liquidá sueldos y mirá qué falta para cerrar.',
    resumen_en: 'Keep the books up to the balance sheet, run the payroll, and see what is left before closing.',
    resumen_pt: 'Mantenha a contabilidade até o balanço, calcule a folha e veja o que falta para fechar.',
    items: [
      'Los asientos salen de tus comprobantes, cobros y pagos.',
      'Leés el resultado del período y lo comparás con el anterior.',
      'Un estudio contable ve en una sola página cuánto le falta a cada cliente.',
    ],
    items_en: [
      'Entries are made from your vouchers, collections and payments.',
      'You read the period’s result and compare it with the one before.',
      'An accounting firm sees on one page how far each client is.',
    ],
    items_pt: [
      'Os lançamentos saem dos seus comprovantes, recebimentos e pagamentos.',
      'Você lê o resultado do período e o compara com o anterior.',
      'Um escritório contábil vê em uma só página quanto falta para cada cliente.',
    ],
  },
  {
    ...FIRST_RELEASE,
    nuevo: true,
    icon: 'Squares2X2Icon',
    titulo: 'BRIVOK en tu PC',
    titulo_en: 'BRIVOK on your PC',
    titulo_pt: 'O BRIVOK no seu PC',
    resumen: 'La aplicación para Windows abre tu espacio de trabajo en su propia ventana.',
    resumen_en: 'The Windows app opens your workspace in a window of its own.',
    resumen_pt: 'O aplicativo para Windows abre seu espaço de trabalho em uma janela própria.',
    items: [
      'Ingresás desde tu navegador y comparás un código corto para confirmar que sos vos.',
      'El asistente trabaja con los archivos y sitios que habilites, y guarda los cambios como copias.',
      'Las mejoras se descargan solas y vos elegís cuándo reiniciar.',
    ],
    items_en: [
      'You sign in from your browser and compare a short code to confirm it is you.',
      'The assistant works with the files and websites you approve, and saves changes as copies.',
      'Improvements download automatically and you choose when to restart.',
    ],
    items_pt: [
      'Você entra pelo navegador e compara um código curto para confirmar que é você.',
      'O assistente trabalha com os arquivos e sites que você habilitar e salva as alterações como cópias.',
      'As melhorias são baixadas sozinhas e você escolhe quando reiniciar.',
    ],
  },
  {
    ...FIRST_RELEASE,
    icon: 'ShieldCheckIcon',
    titulo: 'Ingreso en dos pasos',
    titulo_en: 'Two-step sign-in',
    resumen: 'Si tu empresa lo pide, además de la contraseña usás un código de tu celular.',
    resumen_en: 'If your company requires it, you use a code from your phone as well as your password.',
    items: [
      'Lo activás al ingresar, escaneando un código QR con tu app de autenticación.',
      'Si perdés el celular, entrás con uno de tus códigos de recuperación.',
    ],
    items_en: [
      'You set it up as you sign in, by scanning a QR code with your authenticator app.',
      'If you lose your phone, you get in with one of your recovery codes.',
    ],
  },
  {
    ...FIRST_RELEASE,
    icon: 'SwatchIcon',
    titulo: 'Tu idioma y tus colores',
    titulo_en: 'Your language and your colors',
    resumen: 'Elegí en Configuración cómo se ve BRIVOK y en qué idioma te habla.',
    resumen_en: 'Choose in Settings how BRIVOK looks and which language it speaks.',
    items: ['El chat y la configuración están en español, inglés y portugués.', 'Hay ocho temas, uno de ellos oscuro.'],
    items_en: [
      'The chat and the settings come in Spanish, English and Portuguese.',
      'There are eight themes, one of them dark.',
    ],
  },
]

/**
 * Adds the Portuguese translations. An entry gets the translation with the same title and the same number of `items`.
 * Any other translation is ignored.
 */
export function addPortugueseTexts(entries: Novedad[], tables: Translations[]) {
  // Changes the entries it is given and returns nothing. Each entry is matched on its own and no
  // translation is used up: two entries with the same title and the same number of points would
  // both get the same texts.
  for (const entry of entries) {
    // Collects the candidates in the order of the tables. `flatMap` drops the empty array that
    // stands for "not in this table". `Object.hasOwn` keeps a title such as 'constructor' from
    // finding a property that every object inherits.
    const sameTitle = tables.flatMap((table) => (Object.hasOwn(table, entry.titulo) ? (table[entry.titulo] ?? []) : []))
    // The first candidate with the right number of points wins. With candidates of two points and
    // one point, an entry with one point gets the second. If none fits, `find` returns undefined,
    // which `Object.assign` ignores, and the entry stays as it was. A match overwrites Portuguese
    // texts that the entry already had.
    Object.assign(
      entry,
      sameTitle.find(({ items_pt }) => items_pt.length === entry.items.length),
    )
  }
}

// Has to stay below both constants, which cannot be read before their declarations have run.
// Because it runs during loading, importers need no call of their own before `textoDeNovedad`.
addPortugueseTexts(NOVEDADES, NOVEDADES_PT)
