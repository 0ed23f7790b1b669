/*
 * Gives the labels and notices for connecting outside services: waiting texts while accounts are
 * checked, notices that an administrator must enable email or Google Drive, and the form for an
 * SFTP file server. Each entry lists Spanish, English and Portuguese in that order, and the
 * position alone tells the language.
 */
import { defineTexts } from '../translate.ts'

/**
 * {host} in sftp.replaces is the address of the server already saved, not the one being typed:
 * with a saved host "files-a", the English reads "a saved server with this name (files-a)". The
 * name is what collides, so the host lets the user tell which connection would be lost. Its
 * password cannot be recovered, which is why this text belongs before the save and not after it.
 * The "SHA256:…" in the fingerprint label shows the form of the expected value, so it stays the
 * same in all three languages.
 */
export const serviceTexts = defineTexts({
  own: {
    'service.checking': ['Consultando tu cuenta…', 'Checking your account…', 'Consultando sua conta…'],
    'service.checking_mail': ['Consultando tus cuentas…', 'Checking your accounts…', 'Consultando suas contas…'],
    'service.needs_setup': ['por habilitar', 'needs setup', 'a habilitar'],
    'service.mail_disabled': [
      'Un administrador debe habilitar esta conexión de correo.',
      'An administrator needs to enable this email connection.',
      'Um administrador precisa habilitar esta conexão de e-mail.',
    ],
    'service.drive_disabled': [
      'Un administrador debe habilitar la conexión de Google Drive.',
      'An administrator needs to enable Google Drive.',
      'Um administrador precisa habilitar a conexão do Google Drive.',
    ],
    'sftp.title': ['Servidor de archivos (SFTP)', 'File server (SFTP)', 'Servidor de arquivos (SFTP)'],
    'sftp.intro': [
      'Solo lectura. La clave se guarda cifrada y no vuelve a mostrarse. Pedí la huella del servidor a quien lo administra.',
      'Read only. The key is stored encrypted and is not shown again. Ask whoever runs the server for its fingerprint.',
      'Somente leitura. A senha é guardada criptografada e não volta a aparecer. Peça a impressão digital do servidor a quem o administra.',
    ],
    'sftp.name': ['Nombre', 'Name', 'Nome'],
    'sftp.host': ['Servidor', 'Server', 'Servidor'],
    'sftp.port': ['Puerto', 'Port', 'Porta'],
    'sftp.user': ['Usuario', 'User', 'Usuário'],
    'sftp.password': ['Clave', 'Password', 'Senha'],
    'sftp.key': ['Llave privada (opcional)', 'Private key (optional)', 'Chave privada (opcional)'],
    'sftp.folder': ['Carpeta', 'Folder', 'Pasta'],
    'sftp.replaces': [
      'Ya hay un servidor guardado con este nombre ({host}). Si seguís, esta conexión lo reemplaza y su clave no se puede recuperar.',
      'There is already a saved server with this name ({host}). If you continue, this connection replaces it, and its password cannot be recovered.',
      'Já existe um servidor salvo com este nome ({host}). Se continuar, esta conexão o substitui, e não dá para recuperar a senha dele.',
    ],
    'sftp.fingerprint': ['Huella del servidor (SHA256:…)', 'Server fingerprint (SHA256:…)', 'Impressão digital do servidor (SHA256:…)'],
  },
})
