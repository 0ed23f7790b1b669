import { defineTexts } from '../translate.ts'

export const mobileTexts = defineTexts({
  keys: {
    'mobile.login_title': ['Tu espacio de trabajo', 'Your workspace', 'Seu espaço de trabalho'],
    'mobile.login_description': [
      'Seguí con tus conversaciones, documentos y cuentas desde el teléfono.',
      'Continue with your conversations, documents and accounts on your phone.',
      'Continue suas conversas, documentos e contas pelo celular.',
    ],
    'mobile.login_waiting': ['Esperando tu confirmación', 'Waiting for your confirmation', 'Aguardando sua confirmação'],
    'mobile.login_browser': [
      'Abrimos el navegador para que ingreses con tu cuenta de BRIVOK.',
      'We open the browser so you can sign in with your BRIVOK account.',
      'Abrimos o navegador para você entrar com sua conta do BRIVOK.',
    ],
    'mobile.login_confirm': [
      'Confirmá tu cuenta en el navegador y volvé a la aplicación.',
      'Confirm your account in the browser and return to the app.',
      'Confirme sua conta no navegador e volte para o aplicativo.',
    ],
    'mobile.login_error': ['No se completó el ingreso. Volvé a intentarlo.', 'Sign-in did not finish. Try again.', 'Não foi possível concluir a entrada. Tente novamente.'],
  },
})
