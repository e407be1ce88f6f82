export { PartnerScreen as default } from '@/couples/partner/PartnerScreen';
