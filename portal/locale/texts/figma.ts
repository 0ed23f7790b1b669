import { defineTexts } from '../translate.ts'

export const figmaTexts = defineTexts({
  own: {
    'figma.intro': [
      'Usá tus diseños como referencia para lo que creamos juntos.',
      'Use your designs as a reference for what we create together.',
      'Use seus designs como referência para o que criamos juntos.',
    ],
    'figma.connect': ['Conectar mi cuenta', 'Connect my account', 'Conectar minha conta'],
    'figma.needs_setup': [
      'La conexión está por habilitar. Un administrador global debe configurar Figma para BRIVOK.',
      'This connection needs setup by a BRIVOK global administrator.',
      'A conexão ainda não foi habilitada. Um administrador global precisa configurar o Figma para o BRIVOK.',
    ],
    'figma.needs_permission': [
      'Pedile permiso de conexiones a quien administra tu empresa.',
      'Ask your company administrator for connection permissions.',
      'Peça a permissão de conexões a quem administra sua empresa.',
    ],
    'figma.outdated': ['Actualizá BRIVOK para conectar Figma desde la app.', 'Update BRIVOK to connect Figma from the app.', 'Atualize o BRIVOK para conectar o Figma pelo app.'],
    'figma.failed': ['No pudimos completar la conexión.', 'Could not complete the connection.', 'Não foi possível concluir a conexão.'],
    'figma.waiting': ['Terminá la autorización en tu navegador.', 'Complete authorization in your browser.', 'Conclua a autorização no seu navegador.'],
    'figma.dismiss': ['Cerrar aviso', 'Dismiss', 'Fechar aviso'],
    'figma.connected': ['Tu cuenta personal está conectada.', 'Your personal account is connected.', 'Sua conta pessoal está conectada.'],
    'figma.disconnect': ['Desconectar Figma', 'Disconnect Figma', 'Desconectar o Figma'],
    'figma.disconnect_q': [
      'BRIVOK dejará de acceder a tus diseños. Podés volver a conectar tu cuenta cuando quieras.',
      'BRIVOK will stop accessing your designs. You can reconnect whenever you want.',
      'O BRIVOK deixará de acessar seus designs. Você pode reconectar sua conta quando quiser.',
    ],
    'figma.only_added': [
      'Leemos únicamente los diseños que agregás acá. Después podés pedirnos usarlos desde una conversación privada.',
      'We only read the designs you add here. Then ask us to use them in a private conversation.',
      'Lemos apenas os designs que você adiciona aqui. Depois, peça para usá-los em uma conversa privada.',
    ],
    'figma.choose': ['Elegí el diseño que querés usar', 'Choose the design to use', 'Escolha o design que quer usar'],
    'figma.choose_hint': [
      'Seleccioná el diseño en Figma y copiá el enlace de esa selección.',
      'Select the design in Figma and copy the link to that selection.',
      'Selecione o design no Figma e copie o link dessa seleção.',
    ],
    'figma.add': ['Agregar diseño', 'Add design', 'Adicionar design'],
    'figma.view': ['Ver diseño', 'View design', 'Ver design'],
    'figma.open': ['Abrir en Figma', 'Open in Figma', 'Abrir no Figma'],
    'figma.remove': ['Quitar diseño', 'Remove design', 'Remover design'],
    'figma.remove_q': [
      'BRIVOK dejará de acceder a este diseño. El original en Figma se conserva.',
      'BRIVOK will stop accessing this design. The Figma original is retained.',
      'O BRIVOK deixará de acessar este design. O original no Figma é mantido.',
    ],
    'figma.remove_yes': ['Quitar', 'Remove', 'Remover'],
    'figma.preparing': ['Preparando la vista previa…', 'Preparing preview…', 'Preparando a prévia…'],
    'figma.fonts': ['Fuentes del diseño: {fonts}', 'Design fonts: {fonts}', 'Fontes do design: {fonts}'],
    'figma.no_text': ['Sin texto editable', 'No editable text', 'Sem texto editável'],
    'figma.vector': ['Descargar vector', 'Download vector', 'Baixar vetor'],
    'figma.configure': ['Configurar Figma para BRIVOK', 'Configure Figma for BRIVOK', 'Configurar o Figma para o BRIVOK'],
  },
})
