import { defineTexts } from '../translate.ts'

export const newsTexts = defineTexts({
  keys: {
    'news.titulo': ['Novedades', "What's new", 'Novidades'],
    'news.sub': ['Qué hay de nuevo en BRIVOK', "What's new in BRIVOK", 'O que há de novo no BRIVOK'],
    'news.nuevo': ['Nuevo', 'New', 'Novo'],
    'news.sin_ver': ['Sin ver', 'Unread', 'Não vistas'],
    'news.hay_nuevas': ['Hay novedades sin ver', 'There are unread updates', 'Há novidades não vistas'],
    'news.todas': ['Todas las novedades', 'All updates', 'Todas as novidades'],
    'news.cerrar': ['Cerrar', 'Close', 'Fechar'],
  },
  own: {
    'news.no_cargo': ['No pudimos abrir este panel.', 'We could not open this panel.', 'Não conseguimos abrir este painel.'],
    'news.recargar': ['Volver a cargar', 'Reload', 'Recarregar'],
  },
})
