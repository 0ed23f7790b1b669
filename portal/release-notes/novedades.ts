import { pickByLanguage } from '#locale/language.ts'
import type { NOVEDAD_ICONS } from './novedadIcons.ts'

type Text = readonly [es: string, en: string, pt: string]

export type Novedad = {
  /** The month of the release; not shown. */
  version: string
  fecha: Text
  nuevo?: boolean
  icon: keyof typeof NOVEDAD_ICONS
  titulo: Text
  resumen: Text
  items: Text[]
}

export function textoDeNovedad({ fecha, titulo, resumen, items }: Novedad, language: string) {
  const pick = (text: Text) => pickByLanguage(language, ...text)
  return { fecha: pick(fecha), titulo: pick(titulo), resumen: pick(resumen), items: items.map(pick) }
}

const FIRST_RELEASE = { version: 'Diciembre 2026', fecha: ['Lo último', 'Latest', 'Mais recente'] } as const

/** Newest first. */
export const NOVEDADES: [Novedad, ...Novedad[]] = [
  {
    ...FIRST_RELEASE,
    nuevo: true,
    icon: 'ChatBubbleOvalLeftIcon',
    titulo: ['Trabajá conversando', 'Work by chatting', 'Trabalhe conversando'],
    resumen: [
      'Pedile al asistente lo que necesitás y seguí cada paso mientras responde.',
      'Ask the assistant for what you need and follow each step as it answers.',
      'Peça ao assistente o que você precisa e acompanhe cada passo da resposta.',
    ],
    items: [
      [
        'Adjuntá planillas, PDF e imágenes a tu mensaje.',
        'Attach spreadsheets, PDFs and pictures to your message.',
        'Anexe planilhas, PDFs e imagens à sua mensagem.',
      ],
      [
        'Lo que escribís mientras responde espera su turno.',
        'What you write while it answers waits its turn.',
        'O que você escreve durante a resposta espera a sua vez.',
      ],
      [
        'Si se corta la conexión, la respuesta sigue cuando vuelve.',
        'If the connection drops, the answer goes on when it is back.',
        'Se a conexão cair, a resposta continua quando ela voltar.',
      ],
    ],
  },
  {
    ...FIRST_RELEASE,
    nuevo: true,
    icon: 'Squares2X2Icon',
    titulo: ['BRIVOK en tu PC', 'BRIVOK on your PC', 'O BRIVOK no seu PC'],
    resumen: [
      'La aplicación para Windows abre tu espacio de trabajo en su propia ventana.',
      'The Windows app opens your workspace in a window of its own.',
      'O aplicativo para Windows abre seu espaço de trabalho em uma janela própria.',
    ],
    items: [
      [
        'Ingresás desde tu navegador y comparás un código corto para confirmar que sos vos.',
        'You sign in from your browser and compare a short code to confirm it is you.',
        'Você entra pelo navegador e compara um código curto para confirmar que é você.',
      ],
      [
        'Las mejoras se descargan solas y vos elegís cuándo reiniciar.',
        'Improvements download by themselves and you choose when to restart.',
        'As melhorias são baixadas sozinhas e você escolhe quando reiniciar.',
      ],
    ],
  },
  {
    ...FIRST_RELEASE,
    icon: 'ShieldCheckIcon',
    titulo: ['Ingreso en dos pasos', 'Two-step sign-in', 'Entrada em duas etapas'],
    resumen: [
      'Si tu empresa lo pide, además de la contraseña usás un código de tu celular.',
      'If your company requires it, you use a code from your phone as well as your password.',
      'Se a sua empresa exigir, além da senha você usa um código do seu celular.',
    ],
    items: [
      [
        'Lo activás al ingresar, escaneando un código QR con tu app de autenticación.',
        'You set it up as you sign in, by scanning a QR code with your authenticator app.',
        'Você ativa ao entrar, escaneando um código QR com seu app autenticador.',
      ],
      [
        'Si perdés el celular, entrás con uno de tus códigos de recuperación.',
        'If you lose your phone, you get in with one of your recovery codes.',
        'Se perder o celular, você entra com um dos seus códigos de recuperação.',
      ],
    ],
  },
  {
    ...FIRST_RELEASE,
    icon: 'GlobeAltIcon',
    titulo: ['Tu idioma y tu moneda', 'Your language and your currency', 'Seu idioma e sua moeda'],
    resumen: [
      'BRIVOK habla español, inglés y portugués, y escribe los importes como en tu país.',
      'BRIVOK speaks Spanish, English and Portuguese, and writes amounts as your country does.',
      'O BRIVOK fala espanhol, inglês e português e escreve os valores como no seu país.',
    ],
    items: [
      [
        'Elegís entre doce países al crear tu cuenta.',
        'You choose among twelve countries when you create your account.',
        'Você escolhe entre doze países ao criar sua conta.',
      ],
      [
        'Cada importe se muestra en su propia moneda, sin conversiones.',
        'Every amount is shown in its own currency, never converted.',
        'Cada valor aparece na sua própria moeda, sem conversões.',
      ],
    ],
  },
]
