import { defineTexts } from '../translate.ts'

export const monthEndTexts = defineTexts({
  own: {
    'w.close_ok': ['Nada impide cerrar el mes', 'Nothing is stopping you from closing the month', 'Nada impede o fechamento do mês'],
    'close.all_clear': ['Sin vencimientos urgentes ni diferencias abiertas.', 'No urgent overdue items or open discrepancies.', 'Sem pendências críticas.'],

    'close.ready': ['Listo para cerrar el período', 'Ready for month-end close', 'Pronto para fechar o mês'],
    'close.blocked': ['Hay pendientes prioritarios antes de cerrar', 'Priority items before closing', 'Pendências prioritárias antes do fechamento'],
    'close.to_review': ['Revisá las advertencias antes de cerrar', 'Review warnings before closing', 'Revise os avisos antes de fechar'],
    'close.blocks': ['{n} {n|bloqueo|bloqueos}', '{n} critical', '{n} {n|alerta|alertas}'],
    'close.warnings': ['{n} {n|atención|atenciones}', '{n} {n|warning|warnings}', '{n} {n|atenção|atenções}'],
    'close.notices': ['{n} {n|aviso|avisos}', '{n} {n|notice|notices}', '{n} {n|aviso|avisos}'],
    'close.severities': ['Filtrar por prioridad', 'Filter by priority', 'Filtrar por prioridade'],
    'close.all': ['Todo', 'All', 'Tudo'],
    'close.critical': ['Prioritario', 'Critical', 'Crítico'],
    'close.attention': ['Atención', 'Attention', 'Atenção'],
    'close.progress': ['Avance del cierre continuo', 'Continuous close progress', 'Progresso do fechamento contínuo'],

    'close.inbox': ['Bandeja de decisiones', 'Decision inbox', 'Caixa de decisões'],
    'close.inbox_hint': [
      'Excepciones detectadas automáticamente en tus comprobantes, cobros, bancos, pagos y libros.',
      'Exceptions automatically detected across invoices, settlements, banks, payments and ledgers.',
      'Exceções detectadas automaticamente em faturas, recebimentos, bancos, pagamentos e livros.',
    ],
    'close.pendiente': ['Pendientes', 'Pending', 'Pendentes'],
    'close.pospuesta': ['Pospuestas', 'Snoozed', 'Adiadas'],
    'close.resuelta': ['Resueltas', 'Resolved', 'Resolvidas'],
    'close.scan': ['Analizar', 'Scan', 'Analisar'],
    'close.scan_hint': ['Volver a analizar ahora', 'Scan now', 'Analisar agora'],
    'close.none_pending': ['No hay decisiones pendientes en este momento.', 'No pending decisions right now.', 'Sem decisões pendentes no momento.'],
    'close.none_in_view': ['No hay ítems en esta vista.', 'No items in this view.', 'Sem itens nesta visão.'],
    'close.open': ['Abrir', 'Open', 'Abrir'],
    'close.resolve': ['Resolver', 'Resolve', 'Resolver'],
    'close.snooze': ['Posponer 3 d', 'Snooze 3d', 'Adiar 3 d'],
    'close.reopen': ['Reabrir', 'Reopen', 'Reabrir'],

    'close.area_ok': ['Al día', 'OK', 'Em dia'],
    'close.area_bad': ['Prioritario', 'Action needed', 'Prioritário'],
    'close.area_warn': ['Revisar', 'Check', 'Revisar'],
    'close.go': ['Ver', 'Go', 'Ver'],
    'close.area_empty': ['Sin novedades en esta área.', 'No pending items in this area.', 'Sem pendências nesta área.'],
    'close.area_filtered': ['Sin hallazgos para este filtro.', 'No items match this filter.', 'Nada para este filtro.'],
    'close.open_section': ['Abrir sección', 'Open section', 'Abrir seção'],
  },
})
