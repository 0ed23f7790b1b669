import { defineTexts } from '../translate.ts'

export const chatTexts = defineTexts({
  keys: {
    // The conversation
    'chat.loading_older': ['Cargando mensajes anteriores…', 'Loading older messages…', 'Carregando mensagens anteriores…'],
    'chat.go_end': ['Ir al final', 'Go to bottom', 'Ir para o fim'],
    'chat.turn_map': ['Tus pedidos en esta conversación', 'Your requests in this conversation', 'Seus pedidos nesta conversa'],

    // An answer
    'chat.pensando': ['Pensando…', 'Thinking…', 'Pensando…'],
    'chat.paso': ['paso', 'step', 'passo'],
    'chat.pasos': ['pasos', 'steps', 'passos'],
    'chat.detenido': ['Detuviste la respuesta', 'You stopped the response', 'Você interrompeu a resposta'],
    'chat.copy_code': ['Copiar código', 'Copy code', 'Copiar código'],
    'chat.color_copy': ['Copiar color', 'Copy color', 'Copiar cor'],
    'chat.ver_en': ['Ver en', 'View in', 'Ver em'],
    'chat.abrir_seccion': ['Abrir sección', 'Open board', 'Abrir seção'],
    'chat.ver_conciliacion': ['Ver en Conciliación', 'View in Reconciliation', 'Ver em Conciliação'],

    // A missing or interrupted answer
    'chat.aviso.sin_respuesta': ['Este mensaje todavía no tiene respuesta.', 'This message has no answer yet.', 'Esta mensagem ainda não tem resposta.'],
    'chat.aviso.cortada': ['La respuesta quedó a mitad de camino.', 'The answer stopped halfway.', 'A resposta ficou pela metade.'],
    'chat.aviso.conexion': ['Se perdió la conexión antes de terminar.', 'The connection dropped before the answer finished.', 'A conexão caiu antes de terminar.'],
    'chat.aviso.no_llego': ['Tu mensaje no llegó a enviarse.', 'Your message was not sent.', 'Sua mensagem não chegou a ser enviada.'],
    'chat.aviso.retomando': [
      'Sigo con tu pedido en un momento; la respuesta te va a quedar acá.',
      "I'll pick up your request in a moment; the answer will show up here.",
      'Já retomo seu pedido; a resposta vai ficar aqui.',
    ],
    'chat.aviso.intentar': ['Volver a intentar', 'Try again', 'Tentar de novo'],
    'chat.aviso.reenviar': ['Enviar de nuevo', 'Send again', 'Enviar de novo'],
    'chat.aviso.pedir': ['Pedir de nuevo', 'Ask again', 'Pedir de novo'],

    // Connection requests
    'chat.solicitud_creada': ['Solicitud creada', 'Request created', 'Solicitação criada'],
    'chat.ver_pedido': ['Ver pedido', 'View request', 'Ver pedido'],
    'chat.cargar_datos': ['Cargar mis datos de ingreso', 'Enter my login details', 'Informar meus dados de acesso'],
    'chat.conectar_correo': ['Conectar mi correo', 'Connect my email', 'Conectar meu e-mail'],
    'chat.faltan_datos': ['Faltan datos', 'Missing info', 'Faltam dados'],
    'chat.lista_construir': ['Lista para construir', 'Ready to build', 'Pronta para montar'],
    'chat.activa': ['Activa', 'Active', 'Ativa'],
    'chat.cancelada': ['Cancelada', 'Cancelled', 'Cancelada'],

    // Documents that the assistant has read
    'chat.doc_leido': ['documento leído', 'document read', 'documento lido'],
    'chat.docs_leidos': ['documentos leídos', 'documents read', 'documentos lidos'],
    'chat.cierran': ['cierran', 'check out', 'batem'],
    'chat.con_diferencias': ['con diferencias', 'with differences', 'com diferenças'],
    'chat.sin_leer': ['sin leer', 'unread', 'sem leitura'],

    // Documents to send
    'chat.listos_enviar': ['listos para enviar', 'ready to send', 'prontos para enviar'],
    'chat.no_envian': ['no se envían', 'not sent', 'não serão enviados'],
    'chat.ya_enviados': ['ya enviados', 'already sent', 'já enviados'],
    'chat.con_error': ['con error', 'with errors', 'com erro'],
    'chat.enviados': ['enviados', 'sent', 'enviados'],
    'chat.ya_cargados': ['ya estaban cargados', 'already there', 'já estavam carregados'],
    'chat.ya_enviados_antes': ['ya enviados antes', 'sent before', 'já enviados antes'],
    'chat.enviado': ['Enviado', 'Sent', 'Enviado'],
    'chat.ya_cargado': ['Ya estaba cargado', 'Already there', 'Já estava carregado'],
    'chat.ya_enviado': ['Ya enviado antes', 'Sent before', 'Já enviado antes'],
    'chat.no_envia': ['No se envía', 'Not sent', 'Não será enviado'],
    'chat.error_estado': ['Error', 'Error', 'Erro'],
    'chat.listo_enviar': ['Listo para enviar', 'Ready to send', 'Pronto para enviar'],
    'chat.simulacion': ['Simulación: no se mandó nada', 'Simulation: nothing was sent', 'Simulação: nada foi enviado'],
    'chat.ver_envio': ['Ver', 'View', 'Ver'],
    'chat.ocultar': ['Ocultar', 'Hide', 'Ocultar'],
    'chat.ver_mandaria': ['lo que se mandaría', 'what would be sent', 'o que seria enviado'],

    // Created files
    'chat.filas': ['filas', 'rows', 'linhas'],
    'chat.guardado_en': ['Guardado en', 'Saved to', 'Salvo em'],
    'chat.en_drive': ['En Drive', 'In Drive', 'No Drive'],
    'chat.guardar_drive': ['Guardar en Drive', 'Save to Drive', 'Salvar no Drive'],
    'chat.guardar_drive_titulo': ['Guardar en Google Drive', 'Save to Google Drive', 'Salvar no Google Drive'],

    // Background tasks
    'task.done': ['Terminó', 'Finished', 'Concluída'],
    'task.cancelled': ['Se canceló', 'Was cancelled', 'Cancelada'],
    'task.failed': ['No terminó', "Didn't finish", 'Não concluída'],
    'task.view': ['Ver', 'View', 'Ver'],
  },
  own: {
    'screen.hidden_part': [
      'Una parte de esta conversación tiene datos que tu acceso no incluye, por eso no se muestra.',
      "Part of this conversation includes data your access doesn't cover, so it isn't shown.",
      'Uma parte desta conversa tem dados que o seu acesso não inclui, por isso não é exibida.',
    ],
    'screen.replying': ['Respondiendo', 'Replying', 'Respondendo'],
    'screen.reconnecting': ['Reconectando para seguir tu trabajo…', 'Reconnecting to follow your work…', 'Reconectando para continuar seu trabalho…'],
    'screen.stop_failed': [
      'No pudimos confirmar que la respuesta se detuvo. Si sigue, detenela de nuevo.',
      "We couldn't confirm that the response stopped. If it continues, stop it again.",
      'Não foi possível confirmar que a resposta parou. Se continuar, interrompa de novo.',
    ],
    'screen.working': ['Seguimos con tu pedido', 'Still working on your request', 'Continuamos com seu pedido'],
    'screen.working_line': [
      'El avance aparece acá. Podés seguir usando BRIVOK mientras tanto.',
      'Progress shows up here. You can keep using BRIVOK meanwhile.',
      'O progresso aparece aqui. Você pode continuar usando o BRIVOK enquanto isso.',
    ],
    'screen.recap': ['Dónde quedamos', 'Where we left off', 'Onde paramos'],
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
