import type en from './en'

const it: Record<keyof typeof en, string> = {
  WRH: 'Magazzino',
  WRH_CODE: 'WRH',
  WAREHOUSE_CODE: 'WRH',
  WRH_MANAGER: 'WRH - Manager',
  WRH_MANAGER_SM: 'Manager',

  warehouses: 'Magazzini',
  product: 'Prodotto',
  products: 'Prodotti',
  movements: 'Movimentazioni',

  warehouse_type: 'Tipologia magazzino',
  warehouse_type_des: 'Lista delle possibili tipologie di magazzino',
  no_warehouse_type: 'Nessuna tipologia',
  delete_warehouse_type_question: 'Sei sicuro di voler eliminare questa tipologia di magazzino?',
}

export default it
