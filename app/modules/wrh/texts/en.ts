export default {
  WRH: 'Warehouse',
  WRH_CODE: 'WRH',
  WAREHOUSE_CODE: 'WRH',
  WRH_MANAGER: 'WRH - Manager',
  WRH_MANAGER_SM: 'Manager',

  warehouses: 'Warehouses',
  product: 'Product',
  products: 'Products',
  movements: 'Movements',

  warehouse_type: 'Warehouse type',
  warehouse_type_des: 'List of available warehouse types',
  no_warehouse_type: 'No type',
  delete_warehouse_type_question: 'Are you sure you want to delete this warehouse type?',
}
