import { defineTexts } from '../translate.ts'

export const guestTexts = defineTexts({
  own: {
    'guest.probando': ['Estás probando.', 'You are trying it out.', 'Você está testando.'],
    'guest.invita': ['Creá tu cuenta gratis para guardar lo que armaste.', 'Create your free account to keep what you built.', 'Crie sua conta grátis para guardar o que você montou.'],
    'guest.crear': ['Crear cuenta', 'Create account', 'Criar conta'],

    'guest.existe_titulo': ['Ese correo ya tiene una cuenta', 'That email already has an account', 'Esse e-mail já tem uma conta'],
    'guest.existe': [
      'No mezclamos una prueba con una cuenta que ya existe, así que lo que armaste sigue acá, en esta prueba. Descargá tus archivos si querés llevártelos, o creá tu cuenta con otro correo para conservar todo. Si entrás a tu cuenta, esta prueba queda aparte.',
      'We do not mix a trial with an account that already exists, so what you built stays here, in this trial. Download your files if you want to take them with you, or create your account with another email to keep everything. If you sign in to your account, this trial stays separate.',
      'Não misturamos um teste com uma conta que já existe, então o que você montou continua aqui, neste teste. Baixe seus arquivos se quiser levá-los, ou crie sua conta com outro e-mail para manter tudo. Se você entrar na sua conta, este teste fica separado.',
    ],
    'guest.error_titulo': ['No pudimos usar tu cuenta de Google', 'We could not use your Google account', 'Não conseguimos usar sua conta do Google'],
    'guest.error': [
      'Probá de nuevo o creá tu cuenta con tu correo. Lo que armaste sigue acá.',
      'Try again or create your account with your email. What you built is still here.',
      'Tente de novo ou crie sua conta com seu e-mail. O que você montou continua aqui.',
    ],

    'guest.claimed_titulo': ['Revisá tu correo', 'Check your email', 'Confira seu e-mail'],
    'guest.enviado': ['Te mandamos un enlace a {email} para confirmar tu cuenta.', 'We sent a link to {email} to confirm your account.', 'Enviamos um link para {email} para confirmar sua conta.'],
    'guest.no_enviado': [
      'Creamos tu cuenta, pero no pudimos enviar el correo de confirmación. Pedí uno nuevo desde el ingreso.',
      'We created your account, but could not send the confirmation email. Ask for a new one from the sign-in page.',
      'Criamos sua conta, mas não conseguimos enviar o e-mail de confirmação. Peça um novo na tela de entrada.',
    ],
    'guest.es_tuyo': ['Todo lo que armaste ya es tuyo y sigue acá.', 'Everything you built is yours and stays here.', 'Tudo o que você montou já é seu e continua aqui.'],
    'guest.seguir': ['Seguir trabajando', 'Keep working', 'Continuar trabalhando'],

    'guest.form_titulo': ['Quedate con lo que armaste', 'Keep what you built', 'Fique com o que você montou'],
    'guest.form': [
      'Es gratis. Conservás tus conversaciones y archivos, y sumás tu correo para entrar siempre.',
      'It is free. You keep your conversations and files, and add your email to sign in anytime.',
      'É grátis. Você mantém suas conversas e arquivos, e adiciona seu e-mail para entrar sempre.',
    ],
    'guest.google': ['Continuar con Google', 'Continue with Google', 'Continuar com o Google'],
    'guest.o_correo': ['o con tu correo', 'or with your email', 'ou com seu e-mail'],
    'guest.name': ['Tu nombre', 'Your name', 'Seu nome'],
    'guest.empresa': ['Tu empresa o negocio', 'Your company or business', 'Sua empresa ou negócio'],
    'guest.email': ['Tu correo', 'Your email', 'Seu e-mail'],
    'guest.password': ['Una contraseña (8 caracteres o más)', 'A password (8 characters or more)', 'Uma senha (8 caracteres ou mais)'],
    'guest.enviar': ['Crear mi cuenta gratis', 'Create my free account', 'Criar minha conta grátis'],
    'guest.enviando': ['Creando tu cuenta…', 'Creating your account…', 'Criando sua conta…'],
    'guest.fallo': ['No pudimos crear tu cuenta. Probá de nuevo.', 'We could not create your account. Try again.', 'Não foi possível criar sua conta. Tente de novo.'],
  },
})
