import { defineTexts } from '../translate.ts'

export const landingTexts = defineTexts({
  own: {
    'landing.heading': ['Creá lo que necesitás.', 'Build what you need.', 'Crie o que você precisa.'],
    'landing.heading_brand': ['Con BRIVOK AI.', 'With BRIVOK AI.', 'Com BRIVOK AI.'],
    'landing.lead': [
      'Gestioná clientes, cobranza, bancos, facturación e informes en un mismo espacio, con tus datos y las fuentes que conectás.',
      'Manage customers, collections, banks, billing, and reports in one workspace, powered by your own data and sources.',
      'Gerencie clientes, cobrança, bancos, faturamento e relatórios em um só espaço, com seus dados e as fontes que você conecta.',
    ],
    'landing.companies': ['Más de 300 empresas ya trabajan con BRIVOK.', 'Over 300 companies already work with BRIVOK.', 'Mais de 300 empresas já trabalham com a BRIVOK.'],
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
