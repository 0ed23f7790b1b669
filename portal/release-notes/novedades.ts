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
        'El asistente trabaja con los archivos y sitios que habilites, y guarda los cambios como copias.',
        'The assistant works with the files and websites you approve, and saves changes as copies.',
        'O assistente trabalha com os arquivos e sites que você habilitar e salva as alterações como cópias.',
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
    icon: 'SwatchIcon',
    titulo: ['Tu idioma y tus colores', 'Your language and your colors', 'Seu idioma e suas cores'],
    resumen: [
      'Elegí en Configuración cómo se ve BRIVOK y en qué idioma te habla.',
      'Choose in Settings how BRIVOK looks and which language it speaks.',
      'Escolha em Configurações a aparência do BRIVOK e o idioma em que ele fala.',
    ],
    items: [
      [
        'El chat y la configuración están en español, inglés y portugués.',
        'The chat and the settings come in Spanish, English and Portuguese.',
        'O chat e as configurações estão em espanhol, inglês e português.',
      ],
      [
        'Hay ocho temas, uno de ellos oscuro.',
        'There are eight themes, one of them dark.',
        'São oito temas, um deles escuro.',
      ],
    ],
  },
]
