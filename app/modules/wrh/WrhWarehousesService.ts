import type { DeliveryNoteId, ItemId } from '@/core/ids'
import type { Product, ProductFilter, ProductId, TransportDocument, Warehouse, WarehouseId, WarehouseType } from './records'
import { modules } from '@/core/constants'
import { eachRow } from '@/core/server/normalise'
import { fillAddress, getModuleResourcePath } from '@/core/server/restUtils'
import { get, getPage, given, type PageQuery, putFor, remove, saveFor, searchPage } from '@/core/server/server'
import { getUser } from '@/core/session/storedSession'
import { appConfig } from '@/core/settings'
import { getCurrent } from '@/core/texts/translationsService'
import { deviceUtil } from '@/device/device'
import { normaliseProduct, normaliseWarehouse } from './records'

const path = (rest: string) => getModuleResourcePath(modules.wrh, rest)

export const getWarehouses = (page?: PageQuery) => getPage<Warehouse>(path('warehouses'), page).then(eachRow(normaliseWarehouse))
/** Accepts the id of the warehouse or of its item. */
export const getWarehouseById = (id: WarehouseId | ItemId) => get<Warehouse>(path('warehouses/:id'), { id }).then(normaliseWarehouse)

/** Returns all types if `page` is missing. */
export const searchTypes = (page?: PageQuery) => getPage<WarehouseType>(path('warehouseTypes'), page)
export const saveType = (type: Partial<WarehouseType>) => saveFor<WarehouseType>(path('warehouseTypes'), type)
export const deleteTypeById = (id: WarehouseType['id']) => remove(path('warehouseTypes/:id'), { id })

/** Searches one warehouse or all. The server expects conditions on attributes in the body and everything else in the query. */
export const searchProducts = (
  page: PageQuery = {},
  { attributes = [], ...filter }: Partial<ProductFilter> = {},
  warehouseId?: WarehouseId,
) =>
  searchPage<Product>(path('products/search'), { attributes }, { ...filter, ...given({ ...page, warehouseId }) }).then(
    eachRow(normaliseProduct),
  )
export const getProductById = (id: ProductId) => get<Product>(path('products/:id'), { id }).then(normaliseProduct)
/** Keeps the present stock if the response has none, as editing doesn't change it. */
export const editProduct = (product: Product) =>
  putFor<Product>(path('products/:id'), product, { id: product.id }).then(saved =>
    normaliseProduct({ ...saved, productQuantity: saved.productQuantity ?? product.productQuantity }),
  )

export const getDeliveryNotesById = (id: DeliveryNoteId) => get<TransportDocument>(path('deliveryNotes/:id'), { id })
export const saveDeliveryNotes = (document: Partial<TransportDocument>) => saveFor<TransportDocument>(path('deliveryNotes'), document)

/** Opens a transport document on the program's PDF page. */
export const openDdt = (id: DeliveryNoteId) =>
  deviceUtil.openLink(
    fillAddress(appConfig.pdfViewerUrl, {
      deliveryNoteId: id,
      token: getUser()?.accessToken,
      langId: getCurrent().id,
    }),
  )
