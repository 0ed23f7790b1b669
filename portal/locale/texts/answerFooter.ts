/*
 * Supplies the wording below an answer: reading it aloud, the usage of each call, and the sources
 * the figures came from. The "listen.", "usage." and "origin." prefixes keep these three groups
 * apart. Rows hold Spanish, English and Portuguese in that order, and the numbers and dates are
 * filled in through placeholders.
 */
import { defineTexts } from '../translate.ts'

/**
 * In "origin.rows" and "origin.records" the braces with bars list the singular and then the
 * plural, so each language brings its own pair: fila and filas, row and rows. The name before the
 * first bar must stay n in all of them. "usage.call" carries five placeholders, and leaving one
 * out of a single language fails the placeholder test. "origin.bruto" and "origin.neto" are in
 * lower case, unlike the other origin labels, so they suit the middle of a phrase.
 */
export const answerFooterTexts = defineTexts({
  own: {
    'listen.start': ['Escuchar', 'Listen', 'Ouvir'],
    'listen.stop': ['Detener la lectura', 'Stop reading', 'Parar a leitura'],
    'usage.label': ['uso', 'usage', 'uso'],
    'usage.call': [
      '#{n}: entrada {input} (caché {cached}) · salida {output} · {seconds} s',
      '#{n}: input {input} (cache {cached}) · output {output} · {seconds} s',
      '#{n}: entrada {input} (cache {cached}) · saída {output} · {seconds} s',
    ],
    'origin.sources': ['Fuentes', 'Sources', 'Fontes'],
    'origin.title': ['De dónde salió', 'Where it came from', 'De onde veio'],
    'origin.rows': ['{n} {n|fila|filas}', '{n} {n|row|rows}', '{n} {n|linha|linhas}'],
    'origin.records': ['{n} {n|registro|registros}', '{n} {n|record|records}', '{n} {n|registro|registros}'],
    'origin.updated': ['Actualizado {when}', 'Updated {when}', 'Atualizado {when}'],
    'origin.partial': ['Hay registros sin importe: el total es parcial.', 'Some records have no amount: the total is partial.', 'Há registros sem valor: o total é parcial.'],
    'origin.date': ['Fecha', 'Date', 'Data'],
    'origin.merchant': ['Comercio', 'Merchant', 'Estabelecimento'],
    'origin.amount': ['Importe', 'Amount', 'Valor'],
    'origin.bruto': ['bruto', 'gross', 'bruto'],
    'origin.neto': ['neto', 'net', 'líquido'],
    'origin.liquidaciones': ['Liquidaciones', 'Settlements', 'Liquidações'],
    'origin.ventas': ['Ventas', 'Sales', 'Vendas'],
    'origin.movimientos': ['Movimientos', 'Movements', 'Movimentos'],
    'origin.facturas': ['Facturas', 'Invoices', 'Notas fiscais'],
    'origin.documentos': ['Documentos', 'Documents', 'Documentos'],
    'origin.cobros': ['Cobros', 'Collections', 'Recebimentos'],
    'origin.impuestos': ['Impuestos', 'Taxes', 'Impostos'],
  },
})
