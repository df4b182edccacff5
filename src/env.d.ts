/** The build's settings; .env.example says what they mean. Only those named here can be read. */
interface ViteTypeOptions {
  strictImportMetaEnv: unknown
}

interface ImportMetaEnv extends Partial<Record<Setting, string>> {}

type Setting =
  | 'VITE_EDITION'
  | 'VITE_API_URL'
  | 'VITE_API_AUTHORIZATION'
  | 'VITE_API_SECRET_KEY'
  | 'VITE_USE_LOCAL_DATA'
  | 'VITE_PARTS_API_URL'
  | 'VITE_PARTS_HOST_URL'
  | 'VITE_PARTS_PHONE'
  | 'VITE_PARTS_PASSWORD'
  | 'VITE_VIN_DATA_URL'
  | 'VITE_CATALOGUE_IMAGES_URL'
  | 'VITE_MAP_TILES_URL'
  | 'VITE_MAP_CREDITS'
  | 'VITE_GEOCODING_URL'
  | 'VITE_GEOCODING_KEY'
  | 'VITE_ASSISTANT_URL'
  | 'VITE_OCR_SECRET_ID'
  | 'VITE_OCR_SECRET_KEY'
  | 'VITE_PUSH'
  | 'VITE_IMAGE_PATH'
  | 'VITE_DEFAULT_AVATAR'
  | 'VITE_LOGO_URL'
  | 'VITE_SHARE_SITE'
  | 'VITE_STORE_URL'
  | 'VITE_TERMS_URL'
  | 'VITE_PRIVACY_URL'
  | 'VITE_WEBSITE_URL'
  | 'VITE_SERVICE_PHONE'
  | 'VITE_SERVICE_CODE_URL'
  | 'VITE_FOLLOWERS_CODE_URL'
  | 'VITE_REVIEW_SHOP'
  | 'VITE_REVIEW_PHONE'
  | 'VITE_REVIEW_PHONE_IOS'
