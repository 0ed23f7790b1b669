import type { ToolPhrases } from '../phrase.ts'

/** Sentences for the tools that handle stock, the point of sale, purchases and invoicing. */
export const TRADE_PHRASES: ToolPhrases = {
  ver_stock: {
    done: ['Revisamos el stock e inventario', 'We reviewed stock and inventory', 'Conferi o estoque e o inventário'],
    running: [
      'Revisando el stock e inventario',
      'Reviewing stock and inventory',
      'Conferindo o estoque e o inventário',
    ],
  },
  guardar_producto_stock: {
    done: ['Guardé el producto', 'We saved the product', 'Salvei o produto'],
    running: ['Guardando el producto', 'Saving the product', 'Salvando o produto'],
  },
  registrar_movimiento_stock: {
    done: ['Registré el movimiento de stock', 'We recorded the stock movement', 'Registrei o movimento de estoque'],
    running: [
      'Registrando el movimiento de stock',
      'Recording the stock movement',
      'Registrando o movimento de estoque',
    ],
  },
  transferir_stock: {
    done: ['Transferí stock entre depósitos', 'We moved stock between warehouses', 'Transferi estoque entre depósitos'],
    running: [
      'Transfiriendo stock entre depósitos',
      'Moving stock between warehouses',
      'Transferindo estoque entre depósitos',
    ],
  },
  ver_pos: {
    done: ['Revisé el punto de venta', 'We reviewed the point of sale', 'Conferi o ponto de venda'],
    running: ['Revisando el punto de venta', 'Reviewing the point of sale', 'Conferindo o ponto de venda'],
  },
  abrir_turno_caja: {
    done: ['Abrí el turno de caja', 'We opened the cash shift', 'Abri o turno de caixa'],
    running: ['Abriendo el turno de caja', 'Opening the cash shift', 'Abrindo o turno de caixa'],
  },
  cerrar_turno_caja: {
    done: ['Cerré el turno de caja', 'We closed the cash shift', 'Fechei o turno de caixa'],
    running: ['Cerrando el turno de caja', 'Closing the cash shift', 'Fechando o turno de caixa'],
  },
  ver_compras: {
    done: ['Revisé las compras', 'We reviewed the purchases', 'Conferi as compras'],
    running: ['Revisando las compras', 'Reviewing the purchases', 'Conferindo as compras'],
  },
  guardar_proveedor: {
    done: ['Guardé el proveedor', 'We saved the supplier', 'Salvei o fornecedor'],
    running: ['Guardando el proveedor', 'Saving the supplier', 'Salvando o fornecedor'],
  },
  crear_orden_compra: {
    done: ['Creé la orden de compra', 'We created the purchase order', 'Criei o pedido de compra'],
    running: ['Creando la orden de compra', 'Creating the purchase order', 'Criando o pedido de compra'],
  },
  consultar_facturacion: {
    done: ['Consulté la facturación', 'We checked the invoices', 'Consultei o faturamento'],
    running: ['Consultando la facturación', 'Checking the invoices', 'Consultando o faturamento'],
  },
  completar_emisor: {
    done: [
      'Completé los datos de la empresa que factura',
      "We filled in the invoicing company's details",
      'Preenchi os dados da empresa que emite as notas',
    ],
    running: [
      'Completando los datos de la empresa que factura',
      "Filling in the invoicing company's details",
      'Preenchendo os dados da empresa que emite as notas',
    ],
  },
  preparar_comprobante: {
    done: [
      'Preparé el borrador del comprobante',
      'We prepared the draft invoice',
      'Preparei o rascunho da nota fiscal',
    ],
    running: [
      'Preparando el borrador del comprobante',
      'Preparing the draft invoice',
      'Preparando o rascunho da nota fiscal',
    ],
  },
  duplicar_comprobante: {
    done: ['Dupliqué el comprobante', 'We duplicated the invoice', 'Dupliquei a nota fiscal'],
    running: ['Duplicando el comprobante', 'Duplicating the invoice', 'Duplicando a nota fiscal'],
  },
  crear_nota: {
    done: [
      'Preparé la nota de crédito o débito',
      'We prepared the credit or debit note',
      'Preparei a nota de crédito ou débito',
    ],
    running: [
      'Preparando la nota de crédito o débito',
      'Preparing the credit or debit note',
      'Preparando a nota de crédito ou débito',
    ],
  },
  editar_borrador: {
    done: ['Actualicé el borrador', 'We updated the draft', 'Atualizei o rascunho'],
    running: ['Actualizando el borrador', 'Updating the draft', 'Atualizando o rascunho'],
  },
  descartar_borrador: {
    done: ['Descarté el borrador', 'We discarded the draft', 'Descartei o rascunho'],
    running: ['Descartando el borrador', 'Discarding the draft', 'Descartando o rascunho'],
  },
  // A successful call may still contain invoices that the tax agency has rejected, so the sentence does not say
  // "issued".
  emitir_comprobantes: {
    done: [
      'Pedí la emisión de los comprobantes',
      'We asked for the invoices to be issued',
      'Pedi a emissão das notas fiscais',
    ],
    running: [
      'Pidiendo la emisión de los comprobantes',
      'Asking for the invoices to be issued',
      'Pedindo a emissão das notas fiscais',
    ],
  },
  exportar_comprobante: {
    done: ['Exporté el comprobante', 'We exported the invoice', 'Exportei a nota fiscal'],
    running: ['Exportando el comprobante', 'Exporting the invoice', 'Exportando a nota fiscal'],
  },
  preparar_lote_borradores: {
    done: ['Preparé el lote de borradores', 'We prepared the batch of drafts', 'Preparei o lote de rascunhos'],
    running: ['Preparando el lote de borradores', 'Preparing the batch of drafts', 'Preparando o lote de rascunhos'],
  },
  validar_lote_borradores: {
    done: ['Controlé el lote de borradores', 'We verified the batch of drafts', 'Conferi o lote de rascunhos'],
    running: ['Controlando el lote de borradores', 'Verifying the batch of drafts', 'Conferindo o lote de rascunhos'],
  },
  crear_borradores_lote: {
    done: ['Creé los borradores del lote', 'We created the drafts of the batch', 'Criei os rascunhos do lote'],
    running: ['Creando los borradores del lote', 'Creating the drafts of the batch', 'Criando os rascunhos do lote'],
  },
  preparar_importacion_facturacion: {
    done: [
      'Preparé los datos para importarlos a facturación',
      'We prepared the data to import into invoicing',
      'Preparei os dados para importar no faturamento',
    ],
    running: [
      'Preparando los datos para importarlos a facturación',
      'Preparing the data to import into invoicing',
      'Preparando os dados para importar no faturamento',
    ],
  },
  preparar_diseno_factura: {
    done: ['Preparé el diseño de la factura', 'We prepared the invoice design', 'Preparei o layout da nota fiscal'],
    running: [
      'Preparando el diseño de la factura',
      'Preparing the invoice design',
      'Preparando o layout da nota fiscal',
    ],
  },
  enviar_diseno_factura: {
    done: ['Te mostré el diseño de la factura', 'We showed you the invoice design', 'Mostrei o layout da nota fiscal'],
    running: [
      'Mostrándote el diseño de la factura',
      'Showing you the invoice design',
      'Mostrando o layout da nota fiscal',
    ],
  },
  guardar_formato_factura: {
    done: ['Guardé el diseño de la factura', 'We saved the invoice design', 'Salvei o layout da nota fiscal'],
    running: ['Guardando el diseño de la factura', 'Saving the invoice design', 'Salvando o layout da nota fiscal'],
  },
}
