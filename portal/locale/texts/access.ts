/*
 * Supplies the wording for managing what a person may do: permissions, ready-made profiles and the
 * warnings around them, in Spanish, English and Portuguese. Key prefixes tie the entries together:
 * a "perm." label has a "permd." description with the same ending, and "perf." and "perfd." pair
 * up likewise for profiles. The "permg." entries are short headings without a description. It is
 * wording alone and grants nothing, so a change in what a permission allows needs a matching
 * change in its description here.
 */
import { defineTexts } from '../translate.ts'

/**
 * Entries under keys belong to the shared vocabulary: texts.test.ts fails if one of a begun prefix
 * is missing or unknown, so a new "perm." entry needs its name in the inventory as well. Entries
 * under own must not reuse a shared name. Within a row the order is Spanish, English, Portuguese.
 * Several descriptions state rules, for example that whoever asked for a change cannot approve it,
 * and must stay true in the three languages. {username} in "access.leave" has to keep that
 * spelling in each of them.
 */
export const accessTexts = defineTexts({
  keys: {
    'permg.ver': ['Ver', 'View', 'Ver'],
    'permg.trabajar': ['Trabajar', 'Work', 'Trabalhar'],
    'permg.enviar': ['Enviar y confirmar', 'Send and confirm', 'Enviar e confirmar'],
    'permg.admin': ['Administrar', 'Manage', 'Administrar'],

    'perm.ver_conciliacion': ['Ver la conciliación y los bancos', 'See reconciliation and banks', 'Ver a conciliação e os bancos'],
    'permd.ver_conciliacion': [
      'Ver qué movimientos del banco coinciden con tu contabilidad, y los saldos.',
      'See which bank movements match your books, and the balances.',
      'Ver os cruzamentos entre o banco e sua contabilidade, os saldos e os movimentos.',
    ],
    'perm.ver_impuestos': ['Ver impuestos y retenciones', 'See taxes and withholdings', 'Ver impostos e retenções'],
    'permd.ver_impuestos': ['Ver lo que se pagó y lo que se retuvo en impuestos.', 'See what was paid and withheld in taxes.', 'Ver o que foi pago e retido em impostos.'],
    'perm.ver_documentos': ['Ver documentos y facturas recibidas', 'See documents and received invoices', 'Ver documentos e notas fiscais recebidas'],
    'permd.ver_documentos': [
      'Abrir los comprobantes, las liquidaciones y los archivos de la empresa.',
      "Open the company's receipts, settlements and files.",
      'Abrir os comprovantes, liquidações e arquivos da empresa.',
    ],
    'perm.ver_facturacion': ['Ver y preparar facturas', 'See and prepare invoices', 'Ver e preparar notas fiscais'],
    'permd.ver_facturacion': [
      'Ver las facturas y dejar borradores listos, sin emitirlas.',
      'See invoices and leave drafts ready, without issuing them.',
      'Ver as notas fiscais e deixar rascunhos prontos, sem emiti-las.',
    ],
    'perm.ver_contabilidad': ['Ver los libros contables', 'See the accounting books', 'Ver os livros contábeis'],
    'permd.ver_contabilidad': [
      'Ver el plan de cuentas, los asientos, el mayor y el balance de sumas y saldos.',
      'See the chart of accounts, the entries, the ledger and the trial balance.',
      'Ver o plano de contas, os lançamentos, o razão e o balancete.',
    ],
    'perm.editar_datos': ['Cargar y cambiar datos de la empresa', 'Add and change company data', 'Carregar e alterar dados da empresa'],
    'permd.editar_datos': [
      'Subir archivos y cambiar clientes, contratos, cartera y otros datos de la empresa.',
      'Upload files and change customers, contracts, the portfolio and other company records.',
      'Enviar arquivos e modificar clientes, contratos, carteira e outros dados próprios.',
    ],
    'perm.editar_tablero': ['Armar sus pantallas y ponerles nombre a los comercios', 'Build their screens and name the stores', 'Montar suas telas e dar nome aos estabelecimentos'],
    'permd.editar_tablero': [
      'Crear y ordenar secciones, y darle un nombre claro a cada comercio.',
      'Create and arrange boards, and give each store a clear name.',
      'Criar e ordenar seções, e dar nomes claros a cada estabelecimento.',
    ],
    'perm.exportar': ['Descargar archivos (Excel, PDF) y mandarlos a Drive', 'Download files (Excel, PDF) and send them to Drive', 'Baixar arquivos (Excel, PDF) e enviá-los ao Drive'],
    'permd.exportar': [
      'Bajar planillas e informes, y pedirle al asistente que los arme.',
      'Download spreadsheets and reports, and have the assistant make them.',
      'Baixar planilhas e relatórios, e pedir ao assistente que monte para você.',
    ],
    'perm.editar_contabilidad': ['Registrar asientos y armar el plan de cuentas', 'Post entries and build the chart of accounts', 'Registrar lançamentos e montar o plano de contas'],
    'permd.editar_contabilidad': [
      'Cargar asientos manuales, anularlos con un contraasiento y editar las cuentas.',
      'Post manual entries, reverse them and edit the accounts.',
      'Lançar entradas manuais, anulá-las com estorno e editar as contas.',
    ],
    'perm.emitir_facturas': ['Emitir facturas', 'Issue invoices', 'Emitir notas fiscais'],
    'permd.emitir_facturas': [
      'Confirmar que una factura se emita de verdad. Queda registrada ante el organismo fiscal.',
      'Confirm that an invoice is really issued. It is recorded with the tax agency.',
      'Confirmar que uma nota fiscal seja emitida de verdade. Fica registrada perante o órgão fiscal.',
    ],
    'perm.enviar_facturas': ['Enviar facturas a los clientes por correo', 'Email invoices to customers', 'Enviar notas fiscais aos clientes por e-mail'],
    'permd.enviar_facturas': ['Mandarle la factura al cliente a su correo.', "Send the invoice to the customer's email address.", 'Enviar a nota fiscal ao cliente por e-mail.'],
    'perm.enviar_correos': ['Escribir y enviar correos desde su cuenta', 'Write and send email from their account', 'Escrever e enviar e-mails da sua conta'],
    'permd.enviar_correos': [
      'Usar su Gmail u Outlook conectado para escribir y mandar mensajes.',
      'Use their connected Gmail or Outlook to write and send messages.',
      'Usar seu Gmail ou Outlook conectado para escrever e enviar mensagens.',
    ],
    'perm.enviar_erp': ['Confirmar envíos a tu sistema de gestión', 'Confirm what is sent to your management system', 'Confirmar envios ao seu sistema de gestão'],
    'permd.enviar_erp': [
      'Autorizar que los datos pasen a tu sistema contable o de gestión.',
      'Allow data to go to your accounting or management system.',
      'Autorizar que os dados sejam enviados ao seu sistema contábil ou de gestão.',
    ],
    'perm.conexiones': ['Conectar bancos, tarjetas y plataformas', 'Connect banks, cards and platforms', 'Conectar bancos e entidades'],
    'permd.conexiones': [
      'Cargar las claves de tus bancos, tarjetas y plataformas, y pedirle al asistente que conecte otras.',
      'Enter the passwords of your banks, cards and platforms, and ask the assistant to connect others.',
      'Informar com segurança as senhas dos seus bancos e entidades e pedir ao assistente que monte novas conexões.',
    ],
    'perm.automatizar': [
      'Guardar formatos, reglas y tareas para toda la empresa',
      'Save layouts, rules and tasks for the whole company',
      'Deixar salvos formatos, regras e tarefas para toda a empresa',
    ],
    'permd.automatizar': [
      'Guardar formatos de archivo, reglas para conciliar y tareas automáticas que usa toda la empresa.',
      'Save file layouts, matching rules and automatic tasks that the whole company uses.',
      'Criar coisas que ficam funcionando para todos: formatos de arquivo, regras de cruzamento e tarefas automáticas.',
    ],
    'perm.aprobar_datos': ['Aprobar cambios delicados que pidió otra persona', 'Approve sensitive changes that someone else asked for', 'Aprovar alterações delicadas pedidas por outra pessoa'],
    'permd.aprobar_datos': [
      'Dar el visto bueno a cambios en datos protegidos. Siempre aprueba alguien distinto de quien lo pidió.',
      'Sign off changes to protected data. Whoever asked for a change can never approve it.',
      'Dar o aval a alterações em dados protegidos. Sempre é aprovado por alguém diferente de quem pediu.',
    ],
    'perm.cerrar_ejercicio': ['Cerrar y reabrir períodos y ejercicios contables', 'Close and reopen accounting periods and years', 'Fechar e reabrir períodos e exercícios contábeis'],
    'permd.cerrar_ejercicio': [
      'Cerrar un mes para que no acepte más asientos. Dale este permiso solo a quien corresponda.',
      'Close a month so that it takes no more entries. Give this permission only to those responsible.',
      'Fechar um mês para que não aceite mais lançamentos. Dado somente a quem cabe.',
    ],

    'perf.contador': ['Contador', 'Accountant', 'Contador'],
    'perfd.contador': [
      'Ve todo, descarga, arma pantallas y aprueba cambios. Para quien lleva la contabilidad.',
      'Sees everything, downloads, builds screens and approves changes. For whoever keeps the books.',
      'Vê tudo, baixa, monta telas e aprova alterações. Para quem cuida da contabilidade.',
    ],
    'perf.operador': ['Operador', 'Operator', 'Operador'],
    'perfd.operador': [
      'Hace el trabajo de todos los días: ve la conciliación y los documentos, carga datos y descarga archivos.',
      'Does the daily work: sees reconciliation and documents, adds data and downloads files.',
      'Trabalha o dia a dia: vê a conciliação e os documentos, carrega dados e baixa arquivos.',
    ],
    'perf.proveedor': ['Proveedor', 'Supplier', 'Fornecedor'],
    'perfd.proveedor': [
      'Ve solo las facturas que le corresponden. Para gente de afuera de la empresa.',
      'Sees only the invoices that concern them. For people outside the company.',
      'Vê apenas as notas fiscais que lhe correspondem. Para gente de fora da empresa.',
    ],
    'perf.lectura': ['Solo lectura', 'Read-only', 'Somente leitura'],
    'perfd.lectura': [
      'Puede entrar, pero no ve datos hasta que le habilites algo.',
      'Can sign in, but sees no data until you allow something.',
      'Pode entrar, mas não vê dados até você liberar algo.',
    ],
    'perf.personalizado': ['Personalizado', 'Custom', 'Personalizado'],
    'perfd.personalizado': ['Elegís vos, uno por uno, qué puede hacer.', 'You choose what they can do, one by one.', 'Você escolhe, um por um, o que pode fazer.'],
  },
  own: {
    'access.billing_opens': [
      'También da acceso a sueldos, stock, compras, producción y punto de venta.',
      'It also gives access to payroll, stock, purchases, production and the point of sale.',
      'Também dá acesso a salários, estoque, compras, produção e ponto de venda.',
    ],
    'access.profile': ['Perfil', 'Profile', 'Perfil'],
    'access.no_company': [
      'No elegiste ninguna: esta persona no va a poder usar ninguna empresa.',
      'You have not chosen any: this person will not be able to use any company.',
      'Você não escolheu nenhuma: esta pessoa não poderá usar nenhuma empresa.',
    ],
    'access.no_platform': [
      'No elegiste ninguna: esta persona no va a ver datos de bancos, tarjetas ni plataformas.',
      'You have not chosen any: this person will see no data from banks, cards or platforms.',
      'Você não escolheu nenhuma: esta pessoa não verá dados de bancos, cartões nem plataformas.',
    ],
    'access.no_store': [
      'No elegiste ninguno: esta persona no va a ver datos de ningún comercio.',
      "You have not chosen any: this person will not see any store's data.",
      'Você não escolheu nenhum: esta pessoa não verá dados de nenhum estabelecimento.',
    ],
    'access.leave': [
      'Cambiaste los permisos de {username} y todavía no los guardaste.',
      "You changed {username}'s permissions and have not saved them yet.",
      'Você alterou as permissões de {username} e ainda não salvou.',
    ],
  },
})
