import { defineTexts } from '../translate.ts'

export const computerTexts = defineTexts({
  own: {
    'computer.title': ['Mi computadora', 'My computer', 'Meu computador'],
    'computer.intro': [
      'BRIVOK puede trabajar con los archivos que elijas y navegar los sitios que habilites. Los cambios en Word, Excel y PowerPoint se guardan como copias.',
      'BRIVOK can work with selected files and approved websites. Office changes are saved as copies.',
      'O BRIVOK pode trabalhar com os arquivos que você escolher e navegar nos sites que você habilitar. As alterações no Word, Excel e PowerPoint são salvas como cópias.',
    ],
    'computer.needs_app': ['Abrí la app de Windows para habilitar esta computadora.', 'Open the Windows app to enable this computer.', 'Abra o app do Windows para habilitar este computador.'],
    'computer.needs_permission': [
      'Pedile a un administrador permiso para usar automatizaciones.',
      'Ask an administrator for automation permission.',
      'Peça a um administrador permissão para usar automações.',
    ],
    'computer.sites': ['Sitios habilitados', 'Approved websites', 'Sites habilitados'],
    'computer.sites_example': ['www.ejemplo.com', 'www.example.com', 'www.exemplo.com'],
    'computer.sites_hint': [
      'Un dominio por línea. Ingresá tus contraseñas personalmente en el navegador.',
      'One domain per line. Enter passwords yourself in the browser.',
      'Um domínio por linha. Digite suas senhas pessoalmente no navegador.',
    ],
    'computer.enable': ['Elegir archivos y habilitar', 'Choose files and enable', 'Escolher arquivos e habilitar'],
    'computer.disable': ['Cortar acceso', 'Disable access', 'Cortar acesso'],
    'computer.preparing': ['Preparando…', 'Preparing…', 'Preparando…'],
    'computer.working': ['BRIVOK está trabajando en tu computadora.', 'BRIVOK is working on your computer.', 'O BRIVOK está trabalhando no seu computador.'],
    'computer.enabled': ['Acceso habilitado mientras la app esté abierta.', 'Access enabled while the app is open.', 'Acesso habilitado enquanto o app estiver aberto.'],
    'computer.files': ['Archivos habilitados', 'Approved files', 'Arquivos habilitados'],
    'computer.unreadable': ['No pudimos leer el acceso.', 'Could not read access.', 'Não foi possível ler o acesso.'],
  },
})
