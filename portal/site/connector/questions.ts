/** Example questions for the connected assistant, by subject. */
export const EXAMPLE_QUESTIONS = {
  'Cobros y bancos': [
    '¿Cuánto cobré con tarjeta la semana pasada?',
    '¿Qué movimientos del banco quedaron sin conciliar?',
  ],
  Impuestos: ['¿Cuánto me retuvieron de IVA este mes?', '¿Qué percepciones me cobró cada banco?'],
  'Stock y ventas': ['¿Qué productos están por agotarse?', '¿Qué fue lo que más vendí en el trimestre?'],
  'Compras y facturas': ['¿Qué facturas de proveedores vencen esta semana?', '¿Qué clientes tienen facturas vencidas?'],
  Contabilidad: ['¿Cómo viene el resultado del ejercicio?', '¿Qué asientos tiene el mayor de Proveedores?'],
  Caja: ['¿Cuánta plata tengo hoy entre todas las cuentas?', '¿Qué entra y qué sale en los próximos 15 días?'],
}

/**
 * Each key is a question and its value the answer; the page shows them in the order written, with
 * the question as the visible summary and the answer folded below it. Both are escaped when
 * rendered, so they must be plain text: a tag would appear as literal characters. The answer for
 * accounting firms relies on a connection being tied to one company, as the steps that ask the
 * user to choose a company also say.
 */
export const FREQUENT_QUESTIONS = {
  '¿Mi edición de ChatGPT o Claude permite conectores personalizados?':
    'Depende del plan: fijate si la opción aparece en sus ajustes. Si no está, el asistente de BRIVOK te responde lo mismo en la web, en Windows o por WhatsApp.',
  'Tengo un estudio contable con varias empresas. ¿Lo puedo usar?':
    'Sí. Creá una conexión por empresa: cada una ve solamente los datos de la suya.',
  '¿Funciona fuera de Argentina?':
    'Sí: en México, Colombia, Brasil, Chile, Perú y el resto de América. Lee comprobantes CFDI y NF-e y lleva por separado los impuestos de cada país.',
  '¿Me sirve si ya uso otro sistema de gestión?':
    'Sí, no hace falta que lo cambies. Conectá tus bancos y medios de cobro a BRIVOK, subí los archivos que exporta tu sistema y preguntá por todo junto.',
}
