import { defineTexts } from '../translate.ts'

/** The texts of the pages for the first account, for an invitation and for a forgotten password. */
export const newPasswordTexts = defineTexts({
  keys: {
    'auth.setup_titulo': ['Crear la cuenta principal', 'Create the main account', 'Criar a conta principal'],
    'auth.setup_sub': [
      'Es el primer ingreso: definí la empresa y el usuario administrador.',
      'First time here: set up the company and the admin user.',
      'É o primeiro acesso: defina a empresa e o usuário administrador.',
    ],
    'auth.empresa': ['Empresa', 'Company', 'Empresa'],
    'auth.empresa_ph': ['Nombre de la empresa', 'Company name', 'Nome da empresa'],
    'auth.nombre': ['Tu nombre', 'Your name', 'Seu nome'],
    'auth.nombre_ph': ['Nombre y apellido', 'Full name', 'Nome e sobrenome'],
    'auth.usuario_email': ['Usuario (email)', 'Email', 'Usuário (e-mail)'],
    'auth.clave_min': ['Mínimo 8 caracteres', 'At least 8 characters', 'Mínimo de 8 caracteres'],
    'auth.repetir': ['Repetir contraseña', 'Repeat password', 'Repetir senha'],
    'auth.no_coinciden': ['Las contraseñas no coinciden', "Passwords don't match", 'As senhas não coincidem'],
    'auth.crear_error': ['No se pudo crear la cuenta', "Couldn't create the account", 'Não foi possível criar a conta'],
    'auth.creando': ['Creando…', 'Creating…', 'Criando…'],
    'auth.crear_entrar': ['Crear cuenta y entrar', 'Create account and log in', 'Criar conta e entrar'],
    'auth.link_vencido': ['Link vencido', 'Expired link', 'Link expirado'],
    'auth.invite_vencido_sub': ['Este link de invitación ya se usó o venció.', 'This invite link was already used or expired.', 'Este link de convite já foi usado ou expirou.'],
    'auth.invite_pedir': [
      'Pedile al administrador que te genere uno nuevo desde Configuración → Cuenta.',
      'Ask your admin for a new one in Settings → Account.',
      'Peça ao administrador para gerar um novo em Configurações → Conta.',
    ],
    'auth.ir_login': ['Ir a iniciar sesión', 'Go to log in', 'Ir para o login'],
    'auth.como_admin': ['Entrás como administrador.', "You're joining as an admin.", 'Você entra como administrador.'],
    'auth.unirse': ['Unirme y entrar', 'Join and log in', 'Entrar na equipe'],
    'auth.entrando': ['Entrando…', 'Joining…', 'Entrando…'],
    'auth.reset_vencido_sub': ['Este link ya se usó o venció (duran 24 horas).', 'This link was already used or expired (they last 24 hours).', 'Este link já foi usado ou expirou (dura 24 horas).'],
    'auth.nueva_clave': ['Nueva contraseña', 'New password', 'Nova senha'],
    'auth.clave_nueva': ['Contraseña nueva', 'New password', 'Nova senha'],
    'auth.reset_error': ['No se pudo actualizar la contraseña', "Couldn't update the password", 'Não foi possível atualizar a senha'],
    'auth.guardando': ['Guardando…', 'Saving…', 'Salvando…'],
    'auth.guardar_entrar': ['Guardar y entrar', 'Save and log in', 'Salvar e entrar'],
  },
  own: {
    'auth.invite_titulo': ['Sumate a {org}', 'Join {org}', 'Entre em {org}'],
    'auth.invite_sub': [
      'Te invitaron al espacio de trabajo. Completá tus datos y entrás directo.',
      "You were invited to the workspace. Fill in your details and you're in.",
      'Você foi convidado para o espaço de trabalho. Preencha seus dados e já entra direto.',
    ],
    'auth.reset_sub': [
      'Elegí una contraseña nueva para {username}. Se cierran las sesiones anteriores.',
      'Choose a new password for {username}. Previous sessions will be closed.',
      'Escolha uma nova senha para {username}. As sessões anteriores serão encerradas.',
    ],
    'auth.link_sin_revisar': ['No pudimos abrir el link', "We couldn't open the link", 'Não conseguimos abrir o link'],
    'auth.link_sin_revisar_sub': [
      'Puede ser un problema de conexión, no de tu link. Volvé a intentar.',
      'It may be a connection problem, not your link. Try again.',
      'Pode ser um problema de conexão, não do seu link. Tente de novo.',
    ],
  },
})
