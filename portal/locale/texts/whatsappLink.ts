import { defineTexts } from '../translate.ts'

export const whatsappLinkTexts = defineTexts({
  own: {
    'walink.title': ['BRIVOK en WhatsApp', 'BRIVOK on WhatsApp', 'BRIVOK no WhatsApp'],
    'walink.description': ['El mismo asistente, conectado con tu cuenta.', 'The same assistant, connected to your account.', 'O mesmo assistente, conectado à sua conta.'],
    'walink.state_offline': ['Sin conectar', 'Not connected', 'Não conectado'],
    'walink.state_connecting': ['Conectando…', 'Connecting…', 'Conectando…'],
    'walink.state_qr': ['Esperando el teléfono', 'Waiting for the phone', 'Aguardando o telefone'],
    'walink.state_connected': ['Conectado', 'Connected', 'Conectado'],
    'walink.state_retrying': ['Reconectando…', 'Reconnecting…', 'Reconectando…'],
    'walink.state_relink': ['Volvé a vincular el teléfono', 'Link the phone again', 'Vincule o telefone de novo'],
    'walink.checking': ['Comprobando la conexión…', 'Checking the connection…', 'Verificando a conexão…'],
    'walink.failed': ['No pudimos comprobar WhatsApp. Volvé a intentar.', 'We could not check WhatsApp. Try again.', 'Não conseguimos verificar o WhatsApp. Tente novamente.'],
    'walink.linked': ['Tu WhatsApp está vinculado', 'Your WhatsApp is linked', 'Seu WhatsApp está vinculado'],
    'walink.unlink': ['Desvincular mi cuenta', 'Unlink my account', 'Desvincular minha conta'],
    'walink.write_to': [
      'Escribinos al {number} para vincular tu cuenta. Te enviamos un enlace para iniciar sesión.',
      'Write to us at {number} to link your account. We will send you a link to sign in.',
      'Escreva para {number} para vincular sua conta. Enviaremos um link para você entrar.',
    ],
    'walink.preparing': [
      'El equipo de BRIVOK está preparando el número. Cuando esté conectado, podés escribirnos para vincular tu cuenta.',
      'The BRIVOK team is preparing the number. Once it is connected, you can write to us to link your account.',
      'A equipe do BRIVOK está preparando o número. Quando estiver conectado, você poderá nos escrever para vincular sua conta.',
    ],
    'walink.number': ['Número de BRIVOK', 'BRIVOK’s number', 'Número do BRIVOK'],
    'walink.number_hint': [
      'En el teléfono de BRIVOK, abrí WhatsApp → Dispositivos vinculados → Vincular un dispositivo.',
      'On BRIVOK’s phone, open WhatsApp → Linked devices → Link a device.',
      'No telefone do BRIVOK, abra o WhatsApp → Dispositivos conectados → Conectar um dispositivo.',
    ],
    'walink.code': ['Código para vincular el teléfono de BRIVOK', 'Code that links BRIVOK’s phone', 'Código para vincular o telefone do BRIVOK'],
    'walink.connect': ['Vincular teléfono', 'Link phone', 'Vincular telefone'],
    'walink.disconnect': ['Desconectar', 'Disconnect', 'Desconectar'],
    'walink.groups': ['Grupos', 'Groups', 'Grupos'],
    'walink.groups_hint': [
      'Agregá el número de BRIVOK al grupo desde WhatsApp y habilitalo acá. Mencionanos para consultar: las respuestas y los archivos se ven en el grupo. Si lo habilita un administrador, cualquiera de sus participantes puede consultar con esa cuenta y su saldo, sin vincular una cuenta propia.',
      'Add BRIVOK’s number to the group in WhatsApp and enable it here. Mention us to ask: answers and files are seen in the group. If an administrator enables it, any of its members can ask with that account and its balance, without linking an account of their own.',
      'Adicione o número do BRIVOK ao grupo pelo WhatsApp e habilite-o aqui. Mencione-nos para consultar: as respostas e os arquivos aparecem no grupo. Se um administrador o habilitar, qualquer participante poderá consultar com essa conta e seu saldo, sem vincular uma conta própria.',
    ],
    'walink.searching': ['Buscando tus grupos…', 'Looking for your groups…', 'Buscando seus grupos…'],
    'walink.no_groups': ['Todavía no compartís grupos con BRIVOK.', 'You share no groups with BRIVOK yet.', 'Você ainda não compartilha grupos com o BRIVOK.'],
    'walink.refresh': ['Actualizar grupos', 'Refresh groups', 'Atualizar grupos'],
    'walink.traits': ['Cómo es este grupo', 'What this group is like', 'Como é este grupo'],
    'walink.no_traits': [
      'Todavía no sé cómo es. Lo voy aprendiendo de cómo me hablan ahí, o pedímelo en el grupo: «acá sé más formal», «contestá cortito».',
      'I do not know yet. I learn it from how people talk to me there, or tell me in the group: “be more formal here”, “keep it short”.',
      'Ainda não sei como é. Vou aprendendo pelo jeito que falam comigo lá, ou me peça no grupo: “aqui seja mais formal”, “responda curtinho”.',
    ],
    'walink.forget_trait': ['Olvidar este rasgo', 'Forget this trait', 'Esquecer este traço'],
    'walink.forget': ['Olvidar', 'Forget', 'Esquecer'],
  },
})
