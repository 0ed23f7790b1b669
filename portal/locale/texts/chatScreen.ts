import { defineTexts } from '../translate.ts'

export const chatScreenTexts = defineTexts({
  keys: {
    // The panels' other texts come with the panels.
    'files.open': ['Ver archivos de la conversación', 'Show conversation files', 'Ver arquivos da conversa'],
    'workspace.open': ['Ver el espacio de trabajo', 'Show the workspace', 'Ver o espaço de trabalho'],
    'task.done': ['Terminó', 'Finished', 'Concluída'],
    'task.cancelled': ['Se canceló', 'Was cancelled', 'Cancelada'],
    'task.failed': ['No terminó', "Didn't finish", 'Não concluída'],
    'task.view': ['Ver', 'View', 'Ver'],

    'p.title': ['Propuestas para tu empresa', 'Proposals for your company', 'Propostas para a sua empresa'],
    'p.sub': [
      'Lo que encontramos en tus datos y podemos resolverte ahora, de punta a punta.',
      'What we found in your data and can solve for you now, end to end.',
      'O que encontramos nos seus dados e podemos resolver agora, de ponta a ponta.',
    ],
    'p.resolve': ['Resolverlo', 'Solve it', 'Resolver'],
    'p.later': ['Ahora no', 'Not now', 'Agora não'],
  },
  own: {
    'screen.question': ['¿En qué trabajamos hoy?', 'What are we working on today?', 'No que vamos trabalhar hoje?'],
    'screen.older_failed': ['No pudimos cargar los mensajes anteriores.', 'We could not load the older messages.', 'Não foi possível carregar as mensagens anteriores.'],
    'start.title': ['Para empezar', 'To get started', 'Para começar'],
    'start.sub': ['Elegí por dónde, o escribí arriba lo que necesitás.', 'Choose where, or write what you need above.', 'Escolha por onde, ou escreva acima o que você precisa.'],
    'start.connect': ['Conectá tus datos', 'Connect your data', 'Conecte seus dados'],
    'start.connect_note': ['Bancos, tarjetas, ventas y correo.', 'Banks, cards, sales and mail.', 'Bancos, cartões, vendas e e-mail.'],
    'start.firm': ['Panel del estudio', 'The firm’s panel', 'Painel do escritório'],
    'start.firm_note': ['Cómo viene cada cliente, y la entrada a su empresa.', 'How each client is doing, and the way into their company.', 'Como está cada cliente, e a entrada na empresa dele.'],
    'start.file': ['Subí un archivo', 'Upload a file', 'Envie um arquivo'],
    'start.file_note': ['Un extracto, una factura o un Excel.', 'A statement, an invoice or a spreadsheet.', 'Um extrato, uma nota ou um Excel.'],
    'start.sections_note': ['Facturación, bancos, stock y más, en tu menú.', 'Invoicing, banks, stock and more, in your menu.', 'Faturamento, bancos, estoque e mais, no seu menu.'],
    'start.ask': ['¿Qué podés hacer?', 'What can you do?', 'O que você pode fazer?'],
    'start.ask_note': ['Una guía con ejemplos para probar.', 'A guide with examples to try.', 'Um guia com exemplos para testar.'],
    'screen.transcript': ['Conversación', 'Conversation', 'Conversa'],
    'screen.hidden_part': [
      'Una parte de esta conversación tiene datos que tu acceso no incluye, por eso no se muestra.',
      "Part of this conversation includes data your access doesn't cover, so it isn't shown.",
      'Uma parte desta conversa tem dados que o seu acesso não inclui, por isso não é exibida.',
    ],
    'screen.replying': ['Respondiendo', 'Replying', 'Respondendo'],
    'screen.reconnecting': ['Reconectando para seguir tu trabajo…', 'Reconnecting to follow your work…', 'Reconectando para continuar seu trabalho…'],
    'screen.working': ['Seguimos con tu pedido', 'Still working on your request', 'Continuamos com seu pedido'],
    'screen.working_line': [
      'El avance aparece acá. Podés seguir usando BRIVOK mientras tanto.',
      'Progress shows up here. You can keep using BRIVOK meanwhile.',
      'O progresso aparece aqui. Você pode continuar usando o BRIVOK enquanto isso.',
    ],
    'screen.recap': ['Dónde quedamos', 'Where we left off', 'Onde paramos'],
    'find.toggle': ['Buscar en la conversación', 'Search the conversation', 'Buscar na conversa'],
    'find.field': ['Buscar en esta conversación', 'Search this conversation', 'Buscar nesta conversa'],
    'find.too_short': ['Escribí al menos dos letras.', 'Type at least two letters.', 'Digite pelo menos duas letras.'],
    'find.none': ['No hay coincidencias en los mensajes cargados.', 'No matches in the loaded messages.', 'Não há resultados nas mensagens carregadas.'],
    'find.hit_user': ['Tú · Turno {n}', 'You · Turn {n}', 'Você · Turno {n}'],
    'find.hit_assistant': ['Asistente · Turno {n}', 'Assistant · Turn {n}', 'Assistente · Turno {n}'],
    'find.loaded_only': [
      'Se buscan los mensajes cargados; subí para cargar más.',
      'Only loaded messages are searched; scroll up to load more.',
      'Só as mensagens carregadas são buscadas; role para cima para carregar mais.',
    ],
  },
})
