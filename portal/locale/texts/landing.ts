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
  },
})
