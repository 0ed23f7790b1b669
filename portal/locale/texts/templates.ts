/*
 * Supplies the wording for a gallery of ready-made sections: filtering by origin or category,
 * searching, previewing, adding one, and finding it in the menu. It also holds short descriptions
 * of modules such as banks, invoicing and stock. Entries sit in two groups, keys and own, and both
 * use the tpl. prefix, so a new id should be checked against the two. Each array is Spanish,
 * English, Portuguese. English says "board" where the other two say "sección" and "seção", and new
 * entries should keep that pairing.
 */
import { defineTexts } from '../translate.ts'

export const templateTexts = defineTexts({
  keys: {
    'tpl.titulo': ['Secciones', 'Boards', 'Seções'],
    'tpl.sub': [
      'Elegí mirando y usalo con un clic: aparece como sección propia',
      'Browse the previews and add one with a click: it becomes a board of your own',
      'Escolha olhando e use com um clique: aparece como uma seção sua',
    ],
    'tpl.all': ['Todos', 'All', 'Todos'],
    'tpl.from_brivok': ['De Brivok', 'From Brivok', 'Do Brivok'],
    'tpl.from_company': ['De tu empresa', 'From your company', 'Da sua empresa'],
    'tpl.from_community': ['De la comunidad', 'From the community', 'Da comunidade'],
    'tpl.search': ['Buscar secciones…', 'Search boards…', 'Buscar seções…'],
    'tpl.loading': ['Cargando secciones…', 'Loading boards…', 'Carregando seções…'],
    'tpl.preview_fail': ['No pudimos mostrar la vista previa.', "We couldn't show the preview.", 'Não foi possível mostrar a pré-visualização.'],
    'tpl.empty': ['No hay secciones por acá. Pedile una al asistente en el chat.', 'No boards here. Ask the assistant for one in the chat.', 'Não há seções por aqui. Peça uma ao assistente no chat.'],
    'tpl.back': ['Todas las secciones', 'All boards', 'Todas as seções'],
    'tpl.use': ['Agregar sección', 'Add board', 'Adicionar seção'],
    'tpl.installing': ['Agregando…', 'Adding…', 'Adicionando…'],
    'tpl.en_menu': ['En tu menú', 'In your menu', 'No seu menu'],
    'tpl.abrir': ['Abrir', 'Open', 'Abrir'],
    'tpl.agregar_menu': ['Agregar al menú', 'Add to menu', 'Adicionar ao menu'],
  },
  own: {
    'tpl.origin': ['Origen', 'Origin', 'Origem'],
    'tpl.category': ['Categoría', 'Category', 'Categoria'],
    'tpl.all_categories': ['Todas', 'All', 'Todas'],
    'tpl.add': ['Agregar', 'Add', 'Adicionar'],
    'tpl.preview': ['Vista previa', 'Preview', 'Pré-visualizar'],
    'tpl.add_failed': ['No pudimos agregar la sección.', 'We could not add the board.', 'Não foi possível adicionar a seção.'],
    'tpl.maybe_added': [
      'Quizás la sección ya se agregó. Fijate en tu menú antes de volver a intentar.',
      'The board may already have been added. Look at your menu before you try again.',
      'Talvez a seção já tenha sido adicionada. Veja o seu menu antes de tentar de novo.',
    ],
    'tpl.list_failed': ['No pudimos cargar todas las secciones: {error}', 'We could not load all the boards: {error}', 'Não foi possível carregar todas as seções: {error}'],
    'tpl.module_bancos': [
      'Cuentas, saldos actualizados, flujo diario y movimientos por banco y moneda.',
      'Accounts, current balances, daily flow and transactions by bank and currency.',
      'Contas, saldos atualizados, fluxo diário e movimentos por banco e moeda.',
    ],
    'tpl.module_facturacion': [
      'Emití, importá y seguí tus facturas, con avisos y envío automático al cliente.',
      'Issue, import and track your invoices, with notices and automatic delivery to the customer.',
      'Emita, importe e acompanhe suas notas fiscais, com avisos e envio automático ao cliente.',
    ],
    'tpl.module_compras': [
      'Proveedores, órdenes de compra con ingreso automático a stock y cuenta corriente.',
      'Suppliers, purchase orders that go into stock automatically, and current accounts.',
      'Fornecedores, pedidos de compra com entrada automática no estoque e conta corrente.',
    ],
    'tpl.module_stock': [
      'Catálogo multidepósito con SKU, variantes, kits, movimientos y valorización.',
      'A catalog for several warehouses, with SKUs, variants, kits, movements and valuation.',
      'Catálogo para vários depósitos, com SKU, variantes, kits, movimentos e valor do estoque.',
    ],
    'tpl.module_pos': [
      'Mostrador rápido con lector de barras, cobro multimedio, stock y turnos de caja.',
      'Fast checkout with a barcode reader, split payments, stock and cash shifts.',
      'Balcão rápido com leitor de código de barras, vários meios de pagamento, estoque e turnos de caixa.',
    ],
    'tpl.module_correo': [
      'Redactá y enviá correos desde BRIVOK, con borradores para revisar antes de mandar.',
      'Write and send email from BRIVOK, with drafts to review before sending.',
      'Escreva e envie e-mails pelo BRIVOK, com rascunhos para revisar antes de enviar.',
    ],
    'tpl.module_libros': [
      'Plan de cuentas, asientos, libro mayor y sumas y saldos de cada empresa.',
      'Chart of accounts, entries, general ledger and trial balance for each company.',
      'Plano de contas, lançamentos, razão e balancete de cada empresa.',
    ],
  },
})
