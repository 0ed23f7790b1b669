import { defineTexts } from '../translate.ts'

export const mosaicTexts = defineTexts({
  own: {
    'landing.arca': ['Facturas con ARCA', 'Invoices & billing', 'Notas e faturamento'],
    'landing.arca_desc': ['Emití y controlá comprobantes.', 'Issue and track invoices.', 'Emita e controle notas.'],
    'landing.invoices': ['Facturas y comprobantes', 'Invoices & billing', 'Notas e faturamento'],
    'landing.invoices_desc': ['Controla y concilia comprobantes.', 'Issue and track invoices.', 'Emita e controle notas.'],
    'landing.collections': ['Cobros del mes', 'Monthly collections', 'Cobranças do mês'],
    'landing.modules': ['Módulos a tu medida', 'Custom workspaces', 'Módulos sob medida'],
    'landing.modules_desc': ['Armalos conversando.', 'Shape them in chat.', 'Monte conversando.'],
    'landing.banks': ['Conciliá tus bancos', 'Bank reconciliation', 'Concilie seus bancos'],
    'landing.banks_desc': ['Extractos y contabilidad.', 'Statements and books.', 'Extratos e contabilidade.'],
    'landing.cash_flow': ['Flujo actualizado', 'Live cash flow', 'Fluxo atualizado'],
    'landing.customers': ['Clientes y cobranza', 'Customers & collections', 'Clientes e cobrança'],
    'landing.customers_desc': ['Saldos y seguimientos.', 'Balances and follow-ups.', 'Saldos e cobranças.'],
    'landing.reports': ['Informes y archivos', 'Reports & exports', 'Relatórios e arquivos'],
    'landing.reports_desc': ['Excel, PDF, Word y slides.', 'Excel, PDF, Word & decks.', 'Excel, PDF, Word e slides.'],
    'landing.channels': ['WhatsApp y canales', 'WhatsApp & channels', 'WhatsApp e canais'],
    'landing.channels_desc': ['Donde conversa tu equipo.', 'Where your team chats.', 'Onde sua equipe conversa.'],
  },
})
