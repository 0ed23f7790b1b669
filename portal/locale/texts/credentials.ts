import { defineTexts } from '../translate.ts'

export const credentialTexts = defineTexts({
  own: {
    'cred.dock': ['Completar la conexión', 'Complete the connection', 'Concluir a conexão'],
    'cred.dock_title': ['Completá la conexión para seguir', 'Complete the connection to continue', 'Conclua a conexão para continuar'],
    'cred.dock_line': [
      'Los datos van directo al servidor, cifrados: no pasan por el chat.',
      'The data goes straight to the server, encrypted: it does not go through the chat.',
      'Os dados vão direto ao servidor, criptografados: não passam pelo chat.',
    ],
    'cred.dock_saved': [
      'La conexión quedó guardada. Pedile al asistente que siga.',
      'The connection is saved. Ask the assistant to continue.',
      'A conexão foi salva. Peça ao assistente para continuar.',
    ],
    'cred.unnamed': ['la conexión', 'the connection', 'a conexão'],
    'cred.connect': ['Conectar {nombre}', 'Connect {nombre}', 'Conectar {nombre}'],
    'cred.card_line': [
      'Completá los datos en un formulario seguro. Las claves van cifradas y el asistente no las ve.',
      'Fill in the details in a secure form. Keys are encrypted and the assistant never sees them.',
      'Preencha os dados em um formulário seguro. As senhas vão criptografadas e o assistente não as vê.',
    ],
    'cred.fill_in': ['Completar datos', 'Fill in details', 'Preencher dados'],
    'cred.load_here': ['Cargar datos acá', 'Load details here', 'Informar os dados aqui'],
    'cred.opening': ['Abriendo…', 'Opening…', 'Abrindo…'],
    'cred.not_in_chat': ['Completá los datos acá. No los escribas en el chat.', 'Fill in the details here. Do not type them in the chat.', 'Preencha os dados aqui. Não os escreva no chat.'],
    'cred.preparing': ['Preparando el formulario…', 'Preparing the form…', 'Preparando o formulário…'],
    'cred.secure_note': [
      'Los datos se guardan cifrados en BRIVOK. El asistente no los ve y no quedan en el historial del chat.',
      'The data is stored encrypted in BRIVOK. The assistant never sees it and it is not kept in the chat history.',
      'Os dados são guardados criptografados no BRIVOK. O assistente não os vê e eles não ficam no histórico do chat.',
    ],
    'cred.platform_note': [
      'Los datos se guardan cifrados en BRIVOK. El asistente no los ve.',
      'The data is stored encrypted in BRIVOK. The assistant never sees it.',
      'Os dados são guardados criptografados no BRIVOK. O assistente não os vê.',
    ],
    'cred.challenge': [
      'El acceso pide {list} en cada ingreso: eso no se puede guardar.',
      'The login asks for {list} each time: that cannot be saved.',
      'O acesso pede {list} a cada entrada: isso não pode ser salvo.',
    ],
    'cred.password_stored': [
      'Ya hay una clave guardada. Dejala vacía para conservarla.',
      'A password is already saved. Leave this empty to keep it.',
      'Já há uma senha salva. Deixe em branco para mantê-la.',
    ],
    'cred.file_choose': ['Elegir archivo', 'Choose file', 'Escolher arquivo'],
    'cred.file_too_large': [
      'El archivo es más grande de lo esperado para un certificado.',
      'The file is larger than expected for a certificate.',
      'O arquivo é maior do que o esperado para um certificado.',
    ],
    'cred.not_saved': ['No pudimos guardar la conexión. Volvé a intentar.', 'We could not save the connection. Please try again.', 'Não conseguimos salvar a conexão. Tente de novo.'],
    'cred.file_ready': ['Listo: {name}', 'Ready: {name}', 'Pronto: {name}'],
    'cred.file_stored': [
      'Ya hay un archivo guardado. Elegí otro solo si querés reemplazarlo.',
      'A file is already saved. Choose another only to replace it.',
      'Já há um arquivo salvo. Escolha outro só se quiser substituí-lo.',
    ],
    'cred.detect': ['Detectar huella', 'Detect fingerprint', 'Detectar impressão digital'],
    'cred.detecting': ['Probando…', 'Testing…', 'Testando…'],
    'cred.not_detected': [
      'No pudimos leer la huella del servidor. Revisá los datos y volvé a intentar.',
      "We could not read the server's fingerprint. Check the details and try again.",
      'Não conseguimos ler a impressão digital do servidor. Confira os dados e tente de novo.',
    ],
    'cred.detect_note': [
      'Probamos la conexión una vez y te mostramos la huella; no se guarda nada hasta que confirmes.',
      'We test the connection once and show the fingerprint; nothing is saved until you confirm.',
      'Testamos a conexão uma vez e mostramos a impressão digital; nada é salvo até você confirmar.',
    ],
    'cred.confirm_fingerprint': [
      'Confirmo que la huella coincide con la que me dio quien administra el servidor.',
      'I confirm the fingerprint matches the one given by whoever runs the server.',
      'Confirmo que a impressão digital é igual à que recebi de quem administra o servidor.',
    ],
    'cred.secure_saved': ['La conexión {nombre} quedó guardada.', '{nombre} is saved.', 'A conexão {nombre} foi salva.'],
    'cred.platform_saved': ['Los datos de {nombre} quedaron guardados.', 'The details for {nombre} are saved.', 'Os dados de {nombre} foram salvos.'],
    'cred.continue': ['Seguir en el chat', 'Continue in chat', 'Continuar no chat'],
    'cred.continuing': ['Seguimos en el chat…', 'Continuing in chat…', 'Continuando no chat…'],
    'cred.secure_message': [
      'Ya guardé la conexión {nombre}. Seguí con lo que te pedí.',
      'I saved the {nombre} connection. Continue with what I asked.',
      'Já salvei a conexão {nombre}. Continue com o que pedi.',
    ],
    'cred.platform_message': [
      'Ya guardé los datos de {nombre}. Seguí con lo que te pedí.',
      'I saved the details for {nombre}. Continue with what I asked.',
      'Já salvei os dados de {nombre}. Continue com o que pedi.',
    ],
  },
})
