import {
  ArrowsRightLeftIcon,
  ChartBarIcon,
  ChatBubbleOvalLeftIcon,
  CloudIcon,
  DocumentTextIcon,
  UsersIcon,
} from '#locale/brivokUiIcons.ts'
import type { Language } from '#locale/language.ts'
import type { Icon } from '#locale/lineIcon.tsx'

type StepTexts = { title: string; body: string; example: string; tags: string[] }
type WelcomeStep = Record<Language, StepTexts> & { Icon: Icon }

export const WELCOME_STEPS: readonly [WelcomeStep, ...WelcomeStep[]] = [
  {
    Icon: ChatBubbleOvalLeftIcon,
    es: {
      title: 'Tu empresa, en una conversación',
      body: 'Contanos qué necesitás resolver. BRIVOK usa tus datos y archivos para preparar respuestas, módulos e informes que podés seguir usando.',
      example: 'Armame un resumen de los cobros de esta semana.',
      tags: ['Conectá tus fuentes', 'Subí un archivo', 'Pedinos lo que necesitás'],
    },
    en: {
      title: 'Your business, in a conversation',
      body: 'Tell us what you need. BRIVOK uses your data and files to prepare answers, modules and reports you can keep using.',
      example: 'Prepare a summary of this week’s collections.',
      tags: [],
    },
    pt: {
      title: 'Sua empresa, em uma conversa',
      body: 'Conte o que você precisa resolver. O BRIVOK usa seus dados e arquivos para preparar respostas, módulos e relatórios que você pode continuar usando.',
      example: 'Monte um resumo dos recebimentos desta semana.',
      tags: ['Conecte suas fontes', 'Envie um arquivo', 'Peça o que precisar'],
    },
  },
  {
    Icon: ArrowsRightLeftIcon,
    es: {
      title: 'Entendé qué se cobró y qué falta',
      body: 'Reuní tus bancos, ventas y liquidaciones. Revisá coincidencias, diferencias y gastos bancarios con el detalle de cada asociación.',
      example: 'Compará los movimientos de Santander con los cobros de mi sistema.',
      tags: ['Bancos', 'Conciliación', 'Reglas y pendientes'],
    },
    en: {
      title: 'See what was collected and what is pending',
      body: 'Bring together banks, sales and settlements. Review matches, differences and bank fees with the details of each association.',
      example: 'Compare Santander transactions with collections from my system.',
      tags: [],
    },
    pt: {
      title: 'Entenda o que foi recebido e o que falta',
      body: 'Reúna seus bancos, vendas e liquidações. Revise correspondências, diferenças e tarifas bancárias com o detalhe de cada associação.',
      example: 'Compare os movimentos do Itaú com os recebimentos do meu sistema.',
      tags: ['Bancos', 'Conciliação', 'Regras e pendências'],
    },
  },
  {
    Icon: DocumentTextIcon,
    es: {
      title: 'Facturá desde el mismo lugar',
      body: 'Consultá comprobantes, encontrá clientes y prepará facturas individuales o por lote. Con tu conexión fiscal configurada, revisás y autorizás la emisión.',
      example: 'Tomá este listado y prepará las facturas para que las revise.',
      tags: ['Comprobantes', 'Clientes', 'Diseños propios'],
    },
    en: {
      title: 'Invoice from the same place',
      body: 'Browse invoices, find customers and prepare individual invoices or batches. With your tax connection configured, review and authorize issuance.',
      example: 'Use this list to prepare invoices for my review.',
      tags: [],
    },
    pt: {
      title: 'Faça o faturamento no mesmo lugar',
      body: 'Consulte comprovantes, encontre clientes e prepare notas fiscais individuais ou em lote. Com sua conexão fiscal configurada, você revisa e autoriza a emissão.',
      example: 'Pegue esta lista e prepare as notas fiscais para eu revisar.',
      tags: ['Comprovantes', 'Clientes', 'Modelos próprios'],
    },
  },
  {
    Icon: UsersIcon,
    es: {
      title: 'Organizá tu gestión a tu manera',
      body: 'Usá los módulos de clientes y cobranza, conectá tu sistema o pedinos tablas para tu propia gestión. Cada equipo trabaja con los permisos de su empresa.',
      example: 'Creá un seguimiento de clientes con próximos contactos y pagos pendientes.',
      tags: ['Clientes', 'Cobranza', 'Tu propio sistema'],
    },
    en: {
      title: 'Organize your business your way',
      body: 'Use customer and collection modules, connect your system or ask for tables for your own operations.',
      example: 'Create customer tracking with next contacts and pending payments.',
      tags: [],
    },
    pt: {
      title: 'Organize sua gestão do seu jeito',
      body: 'Use os módulos de clientes e cobrança, conecte seu sistema ou peça tabelas para a sua própria gestão. Cada equipe trabalha com as permissões da sua empresa.',
      example: 'Crie um acompanhamento de clientes com próximos contatos e pagamentos pendentes.',
      tags: ['Clientes', 'Cobrança', 'Seu próprio sistema'],
    },
  },
  {
    Icon: ChartBarIcon,
    es: {
      title: 'Pasá de los datos a un tablero útil',
      body: 'Pedinos gráficos, tablas y calendarios en distintas pestañas. Podés ajustar lo que ves desde el chat y guardar el resultado como módulo.',
      example: 'Quiero un tablero de ventas y otra pestaña con los vencimientos.',
      tags: ['Gráficos', 'Calendarios', 'Módulos'],
    },
    en: {
      title: 'Turn data into a useful dashboard',
      body: 'Ask for charts, tables and calendars in different tabs. Adjust them through chat and save the result as a module.',
      example: 'I want a sales dashboard and another tab with due dates.',
      tags: [],
    },
    pt: {
      title: 'Passe dos dados a um painel útil',
      body: 'Peça gráficos, tabelas e calendários em abas diferentes. Você pode ajustar o que vê pelo chat e salvar o resultado como módulo.',
      example: 'Quero um painel de vendas e outra aba com os vencimentos.',
      tags: ['Gráficos', 'Calendários', 'Módulos'],
    },
  },
  {
    Icon: CloudIcon,
    es: {
      title: 'Trabajá también con tus archivos',
      body: 'Adjuntá un Excel, un PDF o una imagen. Pedinos análisis, informes y presentaciones con los datos de tu empresa; también podés conectar correo y hablar con BRIVOK por WhatsApp.',
      example: 'Con este Excel, prepará una presentación para la reunión del equipo.',
      tags: ['Excel y PDF', 'Presentaciones', 'Correo y WhatsApp'],
    },
    en: {
      title: 'Work with your files too',
      body: 'Attach a spreadsheet, PDF or image. Ask for analyses, reports and presentations; connect email or talk to BRIVOK through WhatsApp.',
      example: 'Use this spreadsheet to prepare a presentation for the team meeting.',
      tags: [],
    },
    pt: {
      title: 'Trabalhe também com seus arquivos',
      body: 'Anexe um Excel, um PDF ou uma imagem. Peça análises, relatórios e apresentações com os dados da sua empresa; você também pode conectar o e-mail e falar com o BRIVOK pelo WhatsApp.',
      example: 'Com este Excel, prepare uma apresentação para a reunião da equipe.',
      tags: ['Excel e PDF', 'Apresentações', 'E-mail e WhatsApp'],
    },
  },
]
