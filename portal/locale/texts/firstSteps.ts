import { defineTexts } from '../translate.ts'

export const firstStepsTexts = defineTexts({
  own: {
    'start.title': ['Para empezar', 'To get started', 'Para começar'],
    'start.sub': [
      'Elegí por dónde empezar o escribí arriba lo que necesitás.',
      'Choose where to start, or write above what you need.',
      'Escolha por onde começar ou escreva acima o que você precisa.',
    ],
    'start.connect': ['Conectá tus datos', 'Connect your data', 'Conecte seus dados'],
    'start.connect_note': ['Bancos, tarjetas, ventas y correo.', 'Banks, cards, sales and mail.', 'Bancos, cartões, vendas e e-mail.'],
    'start.firm': ['Panel del estudio', 'The firm’s panel', 'Painel do escritório'],
    'start.firm_note': ['Mirá cómo viene cada cliente y entrá a su empresa.', 'See how each client is doing and open their company.', 'Veja como está cada cliente e entre na empresa dele.'],
    'start.file': ['Subí un archivo', 'Upload a file', 'Envie um arquivo'],
    'start.file_note': ['Un extracto, una factura o un Excel.', 'A statement, an invoice or a spreadsheet.', 'Um extrato, uma nota ou um Excel.'],
    'start.sections_note': ['Facturación, bancos, stock y más, en tu menú.', 'Invoicing, banks, stock and more, in your menu.', 'Faturamento, bancos, estoque e mais, no seu menu.'],
    'start.ask': ['¿Qué podés hacer?', 'What can you do?', 'O que você pode fazer?'],
    'start.ask_note': ['Una guía con ejemplos para probar.', 'A guide with examples to try.', 'Um guia com exemplos para testar.'],
  },
})
