// Nothing starts a page's tasks without the page, so it does not load them either.
import 'expo-router/entry';
import { leadsTo } from '@/account/wayOut.web';

leadsTo(() => import('@/screens/welcome'));
