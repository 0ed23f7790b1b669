import { defineTexts } from '../translate.ts'

/** The details of a settlement, which several screens show. */
export const settlementDetailTexts = defineTexts({
  own: {
    'settlement.failed': ['No pudimos cargar el detalle de esta liquidación.', "We couldn't load the detail for this settlement.", 'Não foi possível carregar o detalhe desta liquidação.'],
    'settlement.paid_on': ['Pago: {date}', 'Payout: {date}', 'Pagamento: {date}'],
    'settlement.presented_on': ['Presentación: {date}', 'Batch: {date}', 'Apresentação: {date}'],
    'settlement.statement': ['Comprobante', 'Statement', 'Comprovante'],
    'settlement.gross': ['Bruto', 'Gross', 'Bruto'],
    'settlement.fees': ['Comisiones', 'Fees', 'Taxas'],
    'settlement.taxes': ['Impuestos', 'Taxes', 'Impostos'],
    'settlement.net': ['Neto', 'Net', 'Líquido'],
    'settlement.effective_rate': ['Alícuota efectiva', 'Effective rate', 'Alíquota efetiva'],
    'settlement.net_settled': ['Neto liquidado', 'Net settlement', 'Líquido'],
    'settlement.unbalanced': ['Diferencia entre bruto, descuentos y neto: {amount}', 'Gross, deductions and net mismatch: {amount}', 'Diferença entre bruto, descontos e líquido: {amount}'],
    'settlement.unlike_sales': ['Diferencia vs. ventas asociadas: {amount}', 'Difference vs. linked sales: {amount}', 'Diferença vs. vendas vinculadas: {amount}'],

    'settlement.deductions': ['Desglose de descuentos e impuestos ({n})', 'Deductions and taxes breakdown ({n})', 'Detalhamento de descontos e impostos ({n})'],
    'settlement.no_deductions': ['Sin conceptos detallados para esta liquidación.', 'No itemized concepts for this settlement.', 'Sem itens detalhados para esta liquidação.'],
    'settlement.concept': ['Concepto', 'Concept', 'Conceito'],
    'settlement.base': ['Base', 'Base', 'Base'],
    'settlement.rate': ['Alícuota', 'Rate', 'Alíquota'],
    'settlement.amount': ['Importe', 'Amount', 'Valor'],

    'settlement.credit': ['Acreditación bancaria', 'Bank deposit', 'Crédito bancário'],
    'settlement.no_credit': ['Todavía no tiene un movimiento bancario conciliado.', 'No bank transaction matched yet.', 'Ainda não possui movimentação bancária conciliada.'],
    'settlement.bank_conciliada': ['Conciliada', 'Matched', 'Conciliada'],
    'settlement.bank_atrasada': ['Atrasada', 'Overdue', 'Atrasada'],
    'settlement.bank_pendiente': ['Pendiente', 'Pending', 'Pendente'],
    'settlement.bank_futuro': ['A acreditar', 'Scheduled', 'A creditar'],
    'settlement.bank_sin_banco': ['Sin extracto', 'No bank feed', 'Sem extrato'],
    'settlement.bank_sin_cruzar': ['Sin cruzar', 'Unmatched', 'Sem conciliar'],

    'settlement.sales': ['Ventas incluidas ({n})', 'Linked sales ({n})', 'Vendas incluídas ({n})'],
    'settlement.no_sales': ['Sin cupones de venta vinculados a este número de liquidación.', 'No sales slips linked to this settlement number.', 'Sem cupons de venda vinculados a este lote.'],
    'settlement.installments': ['{n} {n|cuota|cuotas}', '{n} inst.', '{n} {n|parcela|parcelas}'],

    'settlement.head_payday': ['Pago', 'Paid date', 'Pagamento'],
    'settlement.head_rate': ['Alícuota %', 'Rate %', 'Alíquota %'],
    'settlement.head_category': ['Categoría', 'Category', 'Categoria'],
    'settlement.head_jurisdiction': ['Jurisdicción', 'Jurisdiction', 'Jurisdição'],
    'settlement.head_type': ['Tipo', 'Type', 'Tipo'],
    'settlement.head_concept_or_slip': ['Concepto / Cupon', 'Concept / Slip', 'Conceito / Cupom'],

    'deduction.retenciones': ['Retención', 'Withholding', 'Retenção'],
    'deduction.percepciones': ['Percepción', 'Perception', 'Percepção'],
    'deduction.iva': ['IVA', 'VAT', 'IVA'],
    'deduction.comisiones': ['Comisión', 'Fee', 'Taxa'],
    'deduction.otros': ['Otro', 'Other', 'Outro'],
  },
})
