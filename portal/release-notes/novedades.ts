import { pickByLanguage } from '#locale/language.ts'
import type { NOVEDAD_ICONS } from './novedadIcons.ts'

type Text = readonly [es: string, en: string, pt: string]

export type Novedad = {
  /** The month of the release; not shown. */
  version: string
  fecha: Text
  nuevo?: boolean
  icon: keyof typeof NOVEDAD_ICONS
  titulo: Text
  resumen: Text
  items: Text[]
}

export function textoDeNovedad({ fecha, titulo, resumen, items }: Novedad, language: string) {
  const pick = (text: Text) => pickByLanguage(language, ...text)
  return { fecha: pick(fecha), titulo: pick(titulo), resumen: pick(resumen), items: items.map(pick) }
}

const FIRST_RELEASE = { version: 'Diciembre 2026', fecha: ['Lo último', 'Latest', 'Mais recente'] } as const

/** Newest first. */
export const NOVEDADES: [Novedad, ...Novedad[]] = [
  {
    ...FIRST_RELEASE,
    nuevo: true,
    icon: 'ChatBubbleOvalLeftIcon',
    titulo: ['Trabajá conversando', 'Work by chatting', 'Trabalhe conversando'],
    resumen: [
      'Pedile al asistente lo que necesitás y seguí cada paso mientras responde.',
      'Ask the assistant for what you need and follow each step as it answers.',
      'Peça ao assistente o que você precisa e acompanhe cada passo da resposta.',
    ],
    items: [
      [
        'Adjuntá planillas, PDF e imágenes a tu mensaje.',
        'Attach spreadsheets, PDFs and pictures to your message.',
        'Anexe planilhas, PDFs e imagens à sua mensagem.',
      ],
      [
        'Lo que escribís mientras responde espera su turno.',
        'What you write while it is answering waits its turn.',
        'O que você escreve durante a resposta espera a sua vez.',
      ],
      [
        'Si se corta la conexión, la respuesta sigue cuando vuelve.',
        'If the connection drops, the answer continues when it is back.',
        'Se a conexão cair, a resposta continua quando ela voltar.',
      ],
    ],
  },
  {
    ...FIRST_RELEASE,
    nuevo: true,
    icon: 'DocumentTextIcon',
    titulo: [
      'Facturá de una o de a cientos',
      'Invoice one by one or by the hundred',
      'Fature uma a uma ou às centenas',
    ],
    resumen: [
      'Emití comprobantes con CAE, envialos por correo y seguí quién te debe y desde cuándo.',
      'Issue invoices with their CAE, email them, and see who owes you and since when.',
      'Emita comprovantes com CAE, envie por e-mail e acompanhe quem deve a você e desde quando.',
    ],
    items: [
      [
        'Los abonos, los listados de clientes y las ventas de tu tienda llegan como borradores para revisar.',
        'Subscriptions, customer listings and your shop’s sales arrive as drafts to review.',
        'As assinaturas, as listas de clientes e as vendas da sua loja chegam como rascunhos para revisar.',
      ],
      [
        'Autorizás los borradores del mes en un solo paso, después de ver muestras y excepciones.',
        'You authorize the month’s drafts in one step, after seeing samples and exceptions.',
        'Você autoriza os rascunhos do mês em um só passo, depois de ver amostras e exceções.',
      ],
      [
        'Cada cliente y proveedor puede tener su página privada con sus comprobantes.',
        'Each customer and supplier can have a private page with their vouchers.',
        'Cada cliente e fornecedor pode ter uma página privada com seus comprovantes.',
      ],
    ],
  },
  {
    ...FIRST_RELEASE,
    nuevo: true,
    icon: 'BuildingLibraryIcon',
    titulo: ['Bancos y tarjetas, conciliados', 'Banks and cards, reconciled', 'Bancos e cartões, conciliados'],
    resumen: [
      'Conectá tus bancos y procesadoras, y seguí cada venta hasta que se acredita.',
      'Connect your banks and card processors, and follow each sale until it is credited.',
      'Conecte seus bancos e processadoras e acompanhe cada venda até o crédito.',
    ],
    items: [
      [
        'Ves saldos, movimientos, cheques y vencimientos, y cómo queda la caja en los próximos días.',
        'You see balances, movements, checks and due dates, and where cash will stand in the coming days.',
        'Você vê saldos, movimentos, cheques e vencimentos, e como fica o caixa nos próximos dias.',
      ],
      [
        'Cada liquidación muestra sus comisiones, sus retenciones y el costo de las cuotas.',
        'Each settlement shows its fees, its withholdings and the cost of installments.',
        'Cada liquidação mostra suas tarifas, suas retenções e o custo das parcelas.',
      ],
      [
        'Una persona prepara el cierre de la conciliación y otra lo certifica.',
        'One person prepares the close of a reconciliation and another certifies it.',
        'Uma pessoa prepara o fechamento da conciliação e outra o certifica.',
      ],
    ],
  },
  {
    ...FIRST_RELEASE,
    nuevo: true,
    icon: 'TableCellsIcon',
    titulo: ['Tus propios tableros', 'Dashboards of your own', 'Seus próprios painéis'],
    resumen: [
      'Instalá una plantilla, o pedile una sección al asistente y mirá cómo la arma.',
      'Install a template, or ask the assistant for a board and watch it being built.',
      'Instale um modelo ou peça uma seção ao assistente e veja como ele a monta.',
    ],
    items: [
      [
        'Un clic en un gráfico abre los registros que hay detrás.',
        'A click on a chart opens the records behind it.',
        'Um clique em um gráfico abre os registros por trás dele.',
      ],
      [
        'Pedís un aviso cuando una cifra pasa un valor, o la sección entera cada lunes.',
        'You get an alert when a figure crosses a value, or the whole board every Monday.',
        'Você pede um aviso quando um número passa de um valor, ou a seção inteira toda segunda-feira.',
      ],
      [
        'Lo que ningún módulo cubre va en tablas propias, con formularios e importación de planillas.',
        'What no module covers goes into tables of your own, with forms and spreadsheet imports.',
        'O que nenhum módulo cobre vai para tabelas próprias, com formulários e importação de planilhas.',
      ],
    ],
  },
  {
    ...FIRST_RELEASE,
    nuevo: true,
    icon: 'ShoppingBagIcon',
    titulo: ['De la compra al mostrador', 'From the purchase to the counter', 'Da compra ao balcão'],
    resumen: [
      'Compras, stock, producción y punto de venta trabajan con el mismo catálogo.',
      'Purchases, stock, production and the point of sale work with one catalog.',
      'Compras, estoque, produção e ponto de venda usam o mesmo catálogo.',
    ],
    items: [
      [
        'Lo que recibís entra al depósito y lo que vendés sale de él.',
        'What you receive enters the warehouse, and what you sell leaves it.',
        'O que você recebe entra no depósito, e o que vende sai dele.',
      ],
      [
        'Las órdenes de pago se aprueban antes de pagarse, con sus retenciones.',
        'Payment orders are approved before they are paid, with their withholdings.',
        'As ordens de pagamento são aprovadas antes de pagas, com suas retenções.',
      ],
      [
        'Seguís tus oportunidades de venta y los reclamos de tus clientes, cada uno con su estado.',
        'You follow your sales opportunities and your customers’ tickets, each with its state.',
        'Você acompanha suas oportunidades de venda e os chamados dos clientes, cada um com seu estado.',
      ],
    ],
  },
  {
    ...FIRST_RELEASE,
    nuevo: true,
    icon: 'CalendarDaysIcon',
    titulo: ['Los libros y el cierre del mes', 'The books and the month’s close', 'Os livros e o fechamento do mês'],
    resumen: [
      'Llevá la contabilidad hasta el balance, liquidá sueldos y mirá qué falta para cerrar.',
      'Keep the books up to the balance sheet, run the payroll, and see what is left before closing.',
      'Mantenha a contabilidade até o balanço, calcule a folha e veja o que falta para fechar.',
    ],
    items: [
      [
        'Los asientos salen de tus comprobantes, cobros y pagos.',
        'Entries are made from your vouchers, collections and payments.',
        'Os lançamentos saem dos seus comprovantes, recebimentos e pagamentos.',
      ],
      [
        'Leés el resultado del período y lo comparás con el anterior.',
        'You read the period’s result and compare it with the one before.',
        'Você lê o resultado do período e o compara com o anterior.',
      ],
      [
        'Un estudio contable ve en una sola página cuánto le falta a cada cliente.',
        'An accounting firm sees on one page how far each client is.',
        'Um escritório contábil vê em uma só página quanto falta para cada cliente.',
      ],
    ],
  },
  {
    ...FIRST_RELEASE,
    nuevo: true,
    icon: 'Squares2X2Icon',
    titulo: ['BRIVOK en tu PC', 'BRIVOK on your PC', 'O BRIVOK no seu PC'],
    resumen: [
      'La aplicación para Windows abre tu espacio de trabajo en su propia ventana.',
      'The Windows app opens your workspace in a window of its own.',
      'O aplicativo para Windows abre seu espaço de trabalho em uma janela própria.',
    ],
    items: [
      [
        'Ingresás desde tu navegador y comparás un código corto para confirmar que sos vos.',
        'You sign in from your browser and compare a short code to confirm it is you.',
        'Você entra pelo navegador e compara um código curto para confirmar que é você.',
      ],
      [
        'El asistente trabaja con los archivos y sitios que habilites, y guarda los cambios como copias.',
        'The assistant works with the files and websites you approve, and saves changes as copies.',
        'O assistente trabalha com os arquivos e sites que você habilitar e salva as alterações como cópias.',
      ],
      [
        'Las mejoras se descargan solas y vos elegís cuándo reiniciar.',
        'Improvements download automatically and you choose when to restart.',
        'As melhorias são baixadas sozinhas e você escolhe quando reiniciar.',
      ],
    ],
  },
  {
    ...FIRST_RELEASE,
    icon: 'ShieldCheckIcon',
    titulo: ['Ingreso en dos pasos', 'Two-step sign-in', 'Entrada em duas etapas'],
    resumen: [
      'Si tu empresa lo pide, además de la contraseña usás un código de tu celular.',
      'If your company requires it, you use a code from your phone as well as your password.',
      'Se a sua empresa exigir, além da senha você usa um código do seu celular.',
    ],
    items: [
      [
        'Lo activás al ingresar, escaneando un código QR con tu app de autenticación.',
        'You set it up as you sign in, by scanning a QR code with your authenticator app.',
        'Você ativa ao entrar, escaneando um código QR com seu app autenticador.',
      ],
      [
        'Si perdés el celular, entrás con uno de tus códigos de recuperación.',
        'If you lose your phone, you get in with one of your recovery codes.',
        'Se perder o celular, você entra com um dos seus códigos de recuperação.',
      ],
    ],
  },
  {
    ...FIRST_RELEASE,
    icon: 'SwatchIcon',
    titulo: ['Tu idioma y tus colores', 'Your language and your colors', 'Seu idioma e suas cores'],
    resumen: [
      'Elegí en Configuración cómo se ve BRIVOK y en qué idioma te habla.',
      'Choose in Settings how BRIVOK looks and which language it speaks.',
      'Escolha em Configurações a aparência do BRIVOK e o idioma em que ele fala.',
    ],
    items: [
      [
        'El chat y la configuración están en español, inglés y portugués.',
        'The chat and the settings come in Spanish, English and Portuguese.',
        'O chat e as configurações estão em espanhol, inglês e português.',
      ],
      [
        'Hay ocho temas, uno de ellos oscuro.',
        'There are eight themes, one of them dark.',
        'São oito temas, um deles escuro.',
      ],
    ],
  },
]
