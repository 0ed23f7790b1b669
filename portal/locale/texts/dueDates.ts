import { defineTexts } from '../translate.ts'

export const agendaTexts = defineTexts({
  keys: {
    'ag.overdue': ['Vencido', 'Overdue', 'Vencido'],
    'ag.to_pay': ['Por pagar', 'To pay', 'A pagar'],
    'ag.paid': ['Pagado', 'Paid', 'Pago'],
    'ag.more': ['más', 'more', 'mais'],
    'ag.none': ['No hay vencimientos este mes.', 'Nothing due this month.', 'Não há vencimentos neste mês.'],
    'ag.day_title': ['Vencimientos del', 'Due on', 'Vencimentos de'],
  },
  own: {
    'due.count': ['{n} {n|vencimiento|vencimientos}', '{n} due {n|date|dates}', '{n} {n|vencimento|vencimentos}'],
    'due.document': ['Documento', 'Document', 'Documento'],
    'due.voucher': ['Comprobante', 'Voucher', 'Comprovante'],
    'due.customer': ['Cliente', 'Customer', 'Cliente'],
    'due.platform': ['Entidad', 'Platform', 'Entidade'],
    'due.start': ['Inicio', 'Start', 'Início'],
    'due.end': ['Vencimiento', 'Due', 'Vencimento'],
    'due.days': ['Días', 'Days', 'Dias'],
    'due.amount': ['Importe', 'Amount', 'Valor'],
    'due.status': ['Estado', 'Status', 'Status'],
  },
})
