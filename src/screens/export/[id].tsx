export { ExportScreen as default } from '@/details/export/ExportScreen';
