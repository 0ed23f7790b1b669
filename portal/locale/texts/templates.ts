import { defineTexts } from '../translate.ts'

export const templateTexts = defineTexts({
  keys: {
    'tpl.titulo': ['Secciones', 'Boards', 'Seções'],
    'tpl.sub': [
      'Elegí mirando y usalo con un clic: aparece como sección propia',
      'Pick by looking and use it with one click: it appears as a board of your own',
      'Escolha olhando e use com um clique: aparece como uma seção sua',
    ],
    'tpl.all': ['Todos', 'All', 'Todos'],
    'tpl.from_brivok': ['De Brivok', 'From Brivok', 'Da Brivok'],
    'tpl.from_company': ['De tu empresa', 'From your company', 'Da sua empresa'],
    'tpl.from_community': ['De la comunidad', 'From the community', 'Da comunidade'],
    'tpl.search': ['Buscar secciones…', 'Search boards…', 'Buscar seções…'],
    'tpl.loading': ['Cargando secciones…', 'Loading boards…', 'Carregando seções…'],
    'tpl.preview_fail': ['No pudimos mostrar la vista previa.', "We couldn't show the preview.", 'Não foi possível mostrar a pré-visualização.'],
    'tpl.empty': ['No hay secciones por acá. Pedile una al asistente en el chat.', 'No boards here. Ask the assistant for one in the chat.', 'Não há seções por aqui. Peça uma ao assistente no chat.'],
    'tpl.back': ['Todas las secciones', 'All boards', 'Todas as seções'],
    'tpl.use': ['Agregar sección', 'Add board', 'Adicionar seção'],
    'tpl.installing': ['Agregando…', 'Adding…', 'Adicionando…'],
    'tpl.en_menu': ['En tu menú', 'In your menu', 'No seu menu'],
    'tpl.abrir': ['Abrir', 'Open', 'Abrir'],
    'tpl.agregar_menu': ['Agregar al menú', 'Add to menu', 'Adicionar ao menu'],
    'tpl.explore': ['Explorar secciones', 'Browse boards', 'Explorar seções'],
  },
})
